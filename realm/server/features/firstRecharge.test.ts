/*
 * Claims the gifts before and after recharges while game master commands move the days on, and
 * checks which gifts the player holds.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { firstRecharge } from './firstRecharge';
import { gameMasters } from './gm';
import { recharge } from './recharge';

it('gives one gift on the day of the first recharge, and one on each of the next two days', () => {
  const { role, ask, say } = makePlayer([firstRecharge, recharge, gameMasters], [], 0);
  /** Tries to claim all gifts. Returns the bits of those that the player has. */
  const claimAll = () => {
    // Day 1 is asked for twice, and day 4 has no gift; neither may change the bits.
    for (const day of [1, 1, 2, 3, 4]) ask(Commands.C2507, day);
    return role.firstRecharge.taken;
  };
  expect([ask(Commands.C2506), claimAll()]).toEqual([0, 0]);
  say('cash_yb', 100);
  expect([role.ingot, ask(Commands.C2506), claimAll()]).toEqual([150, 1, 1]);
  say('day');
  // 3 is 1 + 2, the gifts of the first two days.
  expect([ask(Commands.C2506), claimAll()]).toEqual([2, 3]);
  say('day', 5);
  say('cash_yb', 100);
  expect(claimAll()).toBe(7);
});
