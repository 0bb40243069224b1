import type { FeatureTables } from '../tables/FeatureTables';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** Ingots that a unit of money buys. */
export const INGOTS_A_UNIT = 100;

/** Sums of money, each with the things that come for it. */
const numbered = (rows: readonly (readonly [money: number, ...things: Amount[]])[]) =>
  rows.map(([money, ...things], i) => ({ id: i + 1, money, things }));

/** What can be recharged, by its price, with what comes at the first time. */
export const packs = numbered([
  [6, [10_301, 1], [14_008, 5]],
  [30, [10_301, 3], [12_003, 2], [14_008, 10]],
  [68, [14_002, 3], [12_003, 5], [13_024, 5]],
  [98, [14_002, 5], [13_024, 10], [15_201, 5]],
  [198, [14_002, 10], [13_025, 1], [12_004, 3]],
  [328, [13_003, 1], [13_024, 30], [12_004, 5]],
  [648, [13_026, 1], [14_002, 20], [12_004, 10]],
  [1000, [13_027, 1], [14_002, 40], [13_025, 5]],
]);

/** Rewards for all that was recharged together, in units of money. */
export const totals = numbered([
  [6, [10_202, 1], [1_010_056, 5]],
  [50, [10_301, 5], [13_022, 10], [15_201, 10]],
  [100, [13_024, 20], [12_003, 10], [14_002, 5]],
  [300, [13_025, 2], [12_004, 5], [14_002, 10]],
  [500, [10_203, 1], [13_024, 50], [15_201, 50]],
  [1000, [13_003, 1], [12_004, 15], [14_002, 30]],
  [2000, [13_026, 1], [13_024, 120], [10_033, 10]],
  [5000, [13_027, 1], [12_004, 50], [14_002, 99]],
]);

const unbound = (things: readonly Amount[]) => things.map((one) => [...one, 0]);

/** Ingots for money, and the rewards for it. */
export const rechargeTables: FeatureTables = {
  tables: {
    ProjRecharge: tableOfRecords(
      packs.map(({ id, money, things }) => ({
        id,
        money,
        reward: unbound(things),
        pic: 'sign_first',
        text: `${money * INGOTS_A_UNIT}元宝`,
      })),
    ),
    TotalRecharge: tableOfRecords(
      totals.map(({ id, money, things }) => ({ id, money, reward: unbound(things) })),
    ),
  },
};
