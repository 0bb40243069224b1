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
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import { tableOfRecords } from '../tables/table';
import { priceOf } from '../tables/values';

const MARKET = 633;
const ACTIVITY = 5001;
const KIND = 5001;
/** The market is open for this number of days, from the first day of the server. */
const DAYS = 30;

// The condition that opens a tier: the player's level, his reincarnation level, or the day of the server.
const LEVEL = 1;
const TURN = 2;
const DAY = 3;

// The money for a price.
const FREE = 0;
const FOR_GOLD = 1;
const FOR_INGOTS = 2;
/** The items that stand for the money, by the `currency` of an offer; 0 for free offers. */
export const MONEY = [0, GOLD, INGOTS];

/** An offer of the market. */
export interface MarketOffer {
  id: number;
  /** The condition that opens the offer: `LEVEL`, `TURN` or `DAY`. */
  kind: number;
  /** The level or day from which the offer is open. */
  limit: number;
  item: number;
  name: string;
  currency: number;
  /** The number of items for the first, the second and the third purchase. */
  nums: readonly number[];
  /** The prices of these purchases. */
  costs: readonly number[];
  /** The discounts that the window shows. */
  discounts: readonly number[];
}

/** An offer in the lists below. A discount of 4 leaves four tenths of the price. Free offers have no discounts. */
type Row = readonly [
  item: number,
  name: string,
  currency: number,
  nums: readonly number[],
  discounts?: readonly number[],
];

/** The offers by the condition that opens them. */
const tiers: readonly { kind: number; limit: number; offers: readonly Row[] }[] = [
  {
    kind: LEVEL,
    limit: 1,
    offers: [
      [TONIC, '回春药', FREE, [10, 20, 30]],
      [LUCKY_STONE, '幸运石', FOR_GOLD, [5, 10, 20], [5, 4, 3]],
      [IRON, '玄铁', FOR_GOLD, [10, 20, 30], [6, 4, 3]],
      [AMETHYST, '紫晶石', FOR_INGOTS, [2, 4, 6], [7, 6, 4]],
      [COMPANION_POWDER, '聚灵散', FOR_INGOTS, [10, 20, 30], [6, 5, 4]],
    ],
  },
  {
    kind: LEVEL,
    limit: 40,
    offers: [
      [EXPERIENCE_PILL, '经验丹', FREE, [1, 2, 3]],
      [FORTUNE_STONE, '天运石', FOR_INGOTS, [2, 4, 8], [8, 7, 5]],
      [COLD_IRON, '寒铁', FOR_INGOTS, [5, 10, 20], [7, 6, 5]],
      [AMBER, '琥珀石', FOR_INGOTS, [1, 2, 3], [8, 7, 6]],
    ],
  },
  {
    kind: TURN,
    limit: 1,
    offers: [
      [STAR_SOUL, '星魂', FREE, [5, 10, 15]],
      [BANNER, '阵旗', FOR_INGOTS, [1, 1, 1], [8, 7, 6]],
      [LARGE_EXPERIENCE_PILL, '洗髓丹', FOR_INGOTS, [1, 2, 3], [9, 7, 6]],
    ],
  },
  {
    kind: DAY,
    limit: 3,
    offers: [
      [STARTER_BOX, '新手礼盒', FREE, [1, 1, 1]],
      [QINGLUAN_CONTRACT, '青鸾契约', FOR_INGOTS, [1], [7]],
      [LEOPARD_SOUL, '兽魂', FOR_INGOTS, [1], [7]],
    ],
  },
];

/** The price of each purchase of an offer: the value of the items, less the discount. */
const costsOf = ([item, , currency, nums, discounts]: Row): number[] =>
  nums.map((num, i) => {
    if (!discounts) return 0;
    return priceOf([[item, num]], { share: discounts[i] / 10, money: MONEY[currency] });
  });

/** All offers, numbered from 1. */
export const marketOffers: readonly MarketOffer[] = tiers
  .flatMap(({ kind, limit, offers }) =>
    offers.map((row) => {
      const [item, name, currency, nums, discounts = []] = row;
      return { kind, limit, item, name, currency, nums, costs: costsOf(row), discounts };
    }),
  )
  .map((offer, i) => ({ id: i + 1, ...offer }));

/** A market of the first days. Players see more offers as their level and the age of the server grow. */
export const marketTables: FeatureTables = {
  tables: {
    OriginalMarket: tableOfRecords(
      marketOffers.map((offer) => ({
        id: offer.id,
        shopType: offer.kind,
        shopLimit: offer.limit,
        entry: offer.item,
        name: offer.name,
        num: offer.nums,
        cost: offer.costs,
        discount: offer.discounts,
        costType: offer.currency,
        limitBuy: offer.nums.length,
      })),
    ),
  },
  rows: { CommercialActivity: [[ACTIVITY, KIND, '限时集市', 0, 1, [1], DAYS, 20_000 + MARKET, []]] },
  sales: marketOffers.flatMap(({ item, currency, nums, costs }) =>
    nums.map((num, i) => ({ goods: [[item, num]], price: currency ? [[MONEY[currency], costs[i]]] : [] })),
  ),
  openings: [barIcon(MARKET, '限时集市', 1, 8)],
};
