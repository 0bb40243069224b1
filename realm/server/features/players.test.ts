/*
 * Checks two requests of the players feature: the list of described players stays short however
 * many ids are asked for, and a new name costs a card only when it is accepted.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { players } from './players';

const CARD = 10_086;

it('describes each player whom a request names, but not thousands', () => {
  const { game, client, role } = makePlayer([players], [], 0);
  vi.spyOn(game.roles, 'find').mockReturnValue(role);
  const sendJson = vi.spyOn(client, 'sendJson');
  const describe = (count: number) => {
    const request = new GameByteArray().writeInt16(count);
    for (let i = 0; i < count; i++) request.writeInt32(role.id);
    // Writing has moved the position to the end, so the handler could read nothing without this.
    request.pos = 0;
    game.ask(client, Commands.C1402, request);
    const [, described] = sendJson.mock.lastCall ?? [];
    return Array.isArray(described) ? described.length : 0;
  };
  // 16 000 ids are cut to MOST_IDS, 20.
  expect([describe(1), describe(2), describe(16_000)]).toEqual([1, 2, 20]);
});

it('takes a card for a new name, but not when the name is refused', () => {
  const { ask, role, left } = makePlayer([players], [[CARD, 1]], 0);
  // Gives the answer (0 for done), the name and the items left. The names run in order on one
  // player: the fourth spends the only card, so the fifth fails for want of payment.
  const rename = (name: string) => [ask(Commands.C1720, name), role.name, left().length];
  // The second name belongs to a computer player, and the third one to a person who is always offline.
  expect([rename(''), rename('青锋'), rename('沈青书'), rename('断水'), rename('流云')]).toEqual([
    ...[1, 1, 1].map((code) => [code, '', 1]),
    [0, '断水', 0],
    [1, '断水', 0],
  ]);
});
