/*
 * Walks one player through two layers of the vault on a faked clock, so the five seconds before
 * the descent pass at once. The two keys pay for both layers, which makes the later requests fail.
 * Answers are the plain numbers of `Entry` and `Descent`.
 */
import { expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { KEY, layers, VAULT } from '../../content/features/treasury';
import { TOWN } from '../../content/tables/scenes';
import { treasury } from './treasury';

vi.useFakeTimers();

test('lets a player into the next layer for keys, after the death of the guard', () => {
  const { game, client, role, ask, left } = makePlayer([treasury], [[KEY, 2]], 0);
  Object.assign(role, { hp: 500, ingot: 100 });
  const killGuard = () => {
    for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  };
  expect([ask(Commands.C2752), ask(Commands.C2750), ask(Commands.C2750)]).toEqual([2, 0, 2]);
  const end = game.copies.visitOf(client)?.endsAt;
  expect([role.sceneid, ask(Commands.C2752)]).toEqual([VAULT, 2]);
  killGuard();
  vi.advanceTimersByTime(5000);
  // `end` still holds after five seconds, because `goDown` hands the old `endsAt` to the new copy.
  expect([ask(Commands.C2752), ask(Commands.C2754), game.copies.visitOf(client)?.endsAt]).toEqual([
    0,
    2,
    end,
  ]);
  expect(role.ingot).toBe(100 - layers[1].ingots);
  killGuard();
  // 4 rather than 3 shows that a third layer exists.
  expect([ask(Commands.C2752), left().filter(([id]) => id === KEY)]).toEqual([4, []]);
  game.copies.sendHome(client, 'timeUp');
  expect([role.sceneid, ask(Commands.C2754), ask(Commands.C2750)]).toEqual([TOWN, 0, 3]);
});
