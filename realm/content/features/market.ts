import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMBER,
  AMETHYST,
  BANNER,
  COLD_IRON,
  COMPANION_POWDER,
  EXPERIENCE_PILL,
  FORTUNE_STONE,
  IRON,
  LARGE_EXPERIENCE_PILL,
  LEOPARD_SOUL,
  LUCKY_STONE,
  QINGLUAN_CONTRACT,
  STAR_SOUL,
  STARTER_BOX,
  TONIC,
} from '../tables/itemIds';
import { barIcon } from '../tables/openingRows';
import { tableOfRecords } from '../tables/table';

const MARKET = 633;
const ACTIVITY = 5001;
const KIND = 5001;
/** It is held from the first day on, for so many. */
const DAYS = 30;

const LEVEL = 1;
const TURN = 2;
const DAY = 3;
const FREE = 0;
const GOLD = 1;
const INGOTS = 2;

export interface MarketOffer {
  id: number;
  /** What opens it, and from when on. */
  kind: number;
  limit: number;
  item: number;
  name: string;
  currency: number;
  /** How many the first, second and third purchase brings, its price, and the discount that is shown. */
  nums: readonly number[];
  costs: readonly number[];
  discounts: readonly number[];
}

type Row = readonly [
  item: number,
  name: string,
  currency: number,
  nums: readonly number[],
  costs?: readonly number[],
  discounts?: readonly number[],
];

/** The offers of each tier. */
const tiers: readonly (readonly [kind: number, limit: number, ...offers: Row[]])[] = [
  [
    ...[LEVEL, 1],
    [TONIC, '回春药', FREE, [10, 20, 30]],
    [LUCKY_STONE, '幸运石', GOLD, [5, 10, 20], [200, 300, 400], [5, 4, 3]],
    [IRON, '玄铁', GOLD, [10, 20, 30], [300, 450, 500], [6, 4, 3]],
    [AMETHYST, '紫晶石', INGOTS, [2, 4, 6], [20, 32, 36], [7, 6, 4]],
    [COMPANION_POWDER, '聚灵散', INGOTS, [10, 20, 30], [50, 80, 90], [6, 5, 4]],
  ],
  [
    ...[LEVEL, 40],
    [EXPERIENCE_PILL, '经验丹', FREE, [1, 2, 3]],
    [FORTUNE_STONE, '天运石', INGOTS, [2, 4, 8], [40, 70, 110], [8, 7, 5]],
    [COLD_IRON, '寒铁', INGOTS, [5, 10, 20], [60, 100, 160], [7, 6, 5]],
    [AMBER, '琥珀石', INGOTS, [1, 2, 3], [38, 65, 80], [8, 7, 6]],
  ],
  [
    ...[TURN, 1],
    [STAR_SOUL, '星魂', FREE, [5, 10, 15]],
    [BANNER, '阵旗', INGOTS, [1, 1, 1], [48, 42, 36], [8, 7, 6]],
    [LARGE_EXPERIENCE_PILL, '洗髓丹', INGOTS, [1, 2, 3], [30, 50, 60], [9, 7, 6]],
  ],
  [
    ...[DAY, 3],
    [STARTER_BOX, '新手礼盒', FREE, [1, 1, 1]],
    [QINGLUAN_CONTRACT, '青鸾契约', INGOTS, [1], [280], [7]],
    [LEOPARD_SOUL, '兽魂', INGOTS, [1], [198], [7]],
  ],
] as const;

export const marketOffers: readonly MarketOffer[] = tiers
  .flatMap(([kind, limit, ...offers]) =>
    offers.map(([item, name, currency, nums, costs = nums.map(() => 0), discounts = []]) => ({
      kind,
      limit,
      item,
      name,
      currency,
      nums,
      costs,
      discounts,
    })),
  )
  .map((offer, i) => ({ id: i + 1, ...offer }));

/** A market that is held for some days, and grows with the player and the server. */
export const marketTables: FeatureTables = {
  tables: {
    OriginalMarket: tableOfRecords(
      marketOffers.map((one) => ({
        id: one.id,
        shopType: one.kind,
        shopLimit: one.limit,
        entry: one.item,
        name: one.name,
        num: one.nums,
        cost: one.costs,
        discount: one.discounts,
        costType: one.currency,
        limitBuy: one.nums.length,
      })),
    ),
  },
  rows: { CommercialActivity: [[ACTIVITY, KIND, '限时集市', 0, 1, [1], DAYS, 20_000 + MARKET, []]] },
  openings: [barIcon(MARKET, '限时集市', 1, 8)],
};
