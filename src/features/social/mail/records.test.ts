/*
 * Checks that `attachMoney` appends coins and then ingots to a letter's items and skips amounts of
 * 0. Bound money is 9 in every case, so it would show up if it were added.
 */
import { expect, test } from 'vitest';
import { attachMoney, EmailInfo } from './EmailInfo';

test.each([
  ['only coins', [], 30, 0, [[1019000, 30]]],
  [
    'items, coins, ingots',
    [[7, 2]],
    30,
    20,
    [
      [7, 2],
      [1019000, 30],
      [1019095, 20],
    ],
  ],
  ['bound money only', [], 0, 0, []],
])('a letter lists its money after its items: %s', (_name, items, gold, money, expected) => {
  const mail = new EmailInfo();
  mail.itemIds = items.map(([id, num]) => ({ id, num, sLevel: 1 }));
  Object.assign(mail, { gold, money, bindGold: 9, bindMoney: 9 });
  attachMoney(mail);
  expect(mail.itemIds.map(({ id, num }) => [id, num])).toEqual(expected);
});
