import type { FeatureTables } from '../tables/FeatureTables';
import {
  BANNER,
  COMPANION_ELIXIR,
  COMPANION_PILL,
  COMPANION_POWDER,
  FORTUNE_STONE,
  INVITATION,
  STAR_SOUL,
} from '../tables/itemIds';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';
import { priceOf } from '../tables/values';
import { cards } from './draws';

/** The `discount` of offers at the full price. */
const FULL = 10_000;

/** An offer of the companions' shop. */
interface HeroOffer {
  id: number;
  item: Amount;
  cost: Amount;
  /** The share of the price that remains, in ten-thousandths. */
  discount: number;
}

/** The offers of food and other items, with their discounts. */
const supplies: readonly (readonly [item: Amount, discount: number])[] = [
  [[COMPANION_POWDER, 10], FULL],
  [[COMPANION_PILL, 5], 8000],
  [[COMPANION_PILL, 20], FULL],
  [[COMPANION_ELIXIR, 1], FULL],
  [[COMPANION_ELIXIR, 3], 9000],
  [[BANNER, 1], FULL],
  [[BANNER, 1], 7000],
  [[INVITATION, 1], FULL],
  [[INVITATION, 5], 8000],
  [[FORTUNE_STONE, 2], FULL],
];

/** All offers that the shop can have. Players pay with star souls. */
export const heroOffers: readonly HeroOffer[] = [
  ...supplies.map(([item, discount]) => {
    const souls = priceOf([item], { share: discount / FULL, money: STAR_SOUL });
    return { item, souls, discount };
  }),
  ...cards.map(({ item, price }) => ({ item: [item, 1] as const, souls: price, discount: FULL })),
].map(({ item, souls, discount }, i) => ({ id: i + 1, item, cost: [STAR_SOUL, souls], discount }));

/** The prices for new offers on the same day, in ingots: the first time, the second time, and so on. */
export const refreshCosts = [0, 10, 10, 20, 20, 50, 50, 100];

/** The companions' shop, which takes star souls. */
export const heroShopTables: FeatureTables = {
  tables: {
    HeroShop: tableOfRecords(
      heroOffers.map(({ id, item, cost, discount }) => ({ id, item: [...item, 0], cost, discount })),
    ),
    HeroShopRefresh: tableOfRecords(
      refreshCosts.map((cost, i) => ({ id: i + 1, cost, times: refreshCosts.length })),
    ),
  },
  sales: heroOffers.map(({ item, cost }) => ({ goods: [item], price: [cost] })),
  notices: {
    draw_shop_tips1: '今日刷新次数已用完',
    draw_shop_tips2: '是否确认消耗{0}元宝刷新商品？',
    error_1710_10: '背包空间不足',
  },
};
