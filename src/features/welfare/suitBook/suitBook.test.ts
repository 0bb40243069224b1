/*
 * Checks the text built from a row of attributes against small tables that are served in place of
 * the real ones.
 */
import { expect, it } from 'vitest';
import { serveTables } from '../../../../tests/items';
import { BaFuBookModel } from './BaFuBookModel';

it('writes the two ends of a range in one line, writes percentages, and leaves out attributes without a name', () => {
  const names = ['minAttack', 'maxAttack', 'hp', 'crit', 'secret', 'luck'];
  serveTables({
    PlayerBattleNum: Object.fromEntries(
      names.map((name2) => [name2, { name2, sign: name2, isPer2: name2 === 'crit' ? 1 : 0 }]),
    ),
    Lang: Object.fromEntries(names.filter((key) => key !== 'secret').map((key) => [key, { key, des: key }])),
  });
  // 1550 becomes 15.50%, since `isPer2` is 1 for `crit`; `luck` is dropped with its 0. `hp`
  // precedes `crit` as in `names`, not as in this row.
  const row = { minAttack: 100, maxAttack: 200, crit: 1550, secret: 7, luck: 0, hp: 30 };
  expect(BaFuBookModel.ins().getAttrStrByCpNum(row)).toBe('maxAttack 100 - 200\nhp 30\ncrit 15.50%');
});
