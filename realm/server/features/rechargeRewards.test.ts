/*
 * Checks that each recharge amount gives its gift only once and that a reward for the total can't
 * be claimed twice, by comparing the role's bits with the items left in the bag.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { packs, totals } from '../../content/features/recharge';
import { letters } from './letters';
import { recharge } from './recharge';
import { rechargeRewards } from './rechargeRewards';

it('gives a gift for the first recharge of an amount, and each reward for the total once', () => {
  const { role, ask, say, left } = makePlayer([letters, recharge, rechargeRewards], [], 0);
  const [, { money, things }] = packs;
  const claim = (id: number) => {
    ask(Commands.C2803, id);
    return [role.recharged.rewards, left().length];
  };
  expect(claim(1)).toEqual([0, 0]);
  // The second recharge adds ingots but no gift, because bit 1, for `packs[1]`, is already set.
  for (let i = 0; i < 2; i++) say('cash_yb', money * 100);
  expect([role.ingot, role.recharged.first, left()]).toEqual([
    money * 200,
    0b10,
    things.map((one) => [...one]),
  ]);
  const count = things.length + totals[0].things.length;
  // Reward 1 sets bit 0, so repeating it changes neither number.
  expect([claim(1), claim(1), claim(8)]).toEqual(Array(3).fill([1, count]));
});
