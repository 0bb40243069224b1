import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMBER,
  AMETHYST,
  BANNER,
  COLD_IRON,
  COMPANION_PILL,
  EXPERIENCE_PILL,
  FORTUNE_STONE,
  LARGE_EXPERIENCE_PILL,
  LEOPARD_SOUL,
  LORD_BOX,
  LUCKY_STONE,
  QINGLUAN_CONTRACT,
  STAR_SOUL,
  STARTER_BOX,
  TOWN_SCROLL,
  YELUO_CONTRACT,
} from '../tables/itemIds';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** The ingots that a player gets for one yuan. */
export const INGOTS_A_UNIT = 100;

/** Numbers the rows, which have a sum of money in yuan and the items for it. */
const numbered = (rows: readonly (readonly [money: number, ...things: Amount[]])[]) =>
  rows.map(([money, ...things], i) => ({ id: i + 1, money, things }));

/** The sums that players can recharge, with the items that they get the first time. */
export const packs = numbered([
  [6, [EXPERIENCE_PILL, 1], [LUCKY_STONE, 5]],
  [30, [EXPERIENCE_PILL, 3], [AMETHYST, 2], [LUCKY_STONE, 10]],
  [68, [FORTUNE_STONE, 3], [AMETHYST, 5], [STAR_SOUL, 5]],
  [98, [FORTUNE_STONE, 5], [STAR_SOUL, 10], [COLD_IRON, 5]],
  [198, [FORTUNE_STONE, 10], [BANNER, 1], [AMBER, 3]],
  [328, [LEOPARD_SOUL, 1], [STAR_SOUL, 30], [AMBER, 5]],
  [648, [QINGLUAN_CONTRACT, 1], [FORTUNE_STONE, 20], [AMBER, 10]],
  [1000, [YELUO_CONTRACT, 1], [FORTUNE_STONE, 40], [BANNER, 5]],
]);

/** Rewards for the sum of all recharges, in yuan. */
export const totals = numbered([
  [6, [STARTER_BOX, 1], [TOWN_SCROLL, 5]],
  [50, [EXPERIENCE_PILL, 5], [COMPANION_PILL, 10], [COLD_IRON, 10]],
  [100, [STAR_SOUL, 20], [AMETHYST, 10], [FORTUNE_STONE, 5]],
  [300, [BANNER, 2], [AMBER, 5], [FORTUNE_STONE, 10]],
  [500, [LORD_BOX, 1], [STAR_SOUL, 50], [COLD_IRON, 50]],
  [1000, [LEOPARD_SOUL, 1], [AMBER, 15], [FORTUNE_STONE, 30]],
  [2000, [QINGLUAN_CONTRACT, 1], [STAR_SOUL, 120], [LARGE_EXPERIENCE_PILL, 10]],
  [5000, [YELUO_CONTRACT, 1], [AMBER, 50], [FORTUNE_STONE, 99]],
]);

/** Adds the mark of unbound items. */
const unbound = (things: readonly Amount[]) => things.map((amount) => [...amount, 0]);

/** Recharging ingots, and the rewards for it. */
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
