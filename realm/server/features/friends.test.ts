/*
 * Plays requests against the friends feature and checks which messages reach a player when
 * somebody adds him, be it another player or a computer player.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import type { Role } from '../base/records';
import { friends } from './friends';

it('asks a player to add somebody back only if that one is not his friend yet', () => {
  const player = makePlayer([friends], [], 0);
  const { game, role, ask, meet } = player;
  role.name = '甲';
  (game.roles.all as Role[]).push(role);
  const other = meet({ id: 2, name: '乙' });
  const received = (one: typeof other) =>
    [Commands.C2003, Commands.C1813].map((command) => one.count(command));
  ask(Commands.C1801, '乙', 2);
  expect([role.acquaintances.friends.at(-1), received(other)]).toEqual(['乙', [1, 1]]);
  other.ask(Commands.C1801, '甲', 1);
  // 甲 already has 乙 in his list by now, so he is told with C2003 but gets no C1813.
  expect([other.role.acquaintances.friends.at(-1), received(player)]).toEqual(['甲', [1, 0]]);
});

it('lets only a computer player add a player without being asked', () => {
  const { game, say, ask, meet } = makePlayer([friends], [], 0);
  meet({ id: 2, name: '乙' });
  // The last stranger of the list is the player.
  vi.spyOn(Math, 'random').mockReturnValue(0.999_999);
  // `Math.random` is shared, so the fixed value has to go even when an expectation fails.
  onTestFinished(() => void vi.restoreAllMocks());
  say('admirer');
  expect(game.world.things.has(ask(Commands.C1813) ?? 0)).toBe(true);
});
