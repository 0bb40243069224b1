import { Slot } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import {
  BANNER,
  COLD_IRON,
  COMPANION_ELIXIR,
  COMPANION_POWDER,
  FIRE_STONE,
  FORTUNE_STONE,
  INVITATION,
  IRON,
  JADE,
  LARGE_POTION,
  SMALL_POTION,
} from '../tables/itemIds';
import { spentIn, thing, Use } from '../tables/itemRows';
import { INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';
import { WORLD_TOKEN } from './bosses';
import { jadeOf } from './fusion';
import { FIRST_RING, ringEntry } from './rings';

const WINDOW = 637;
/** The id of the treasure hunt in `CommercialActivity`. */
const HUNT = 9001;
/** How many days it is held on a new server. */
const DAYS = 30;
/** The item that a draw costs. */
export const TOKEN = 1010110;
/** The points that every draw gives. Players spend them in the shop of the treasure hunt. */
const POINTS = 1010221;
/** How many draws all players of the server can make together. */
const HOARD = 10_000;

/** The draw buttons: how many draws each one makes, and the price in tokens. */
export const draws: readonly { count: number; price: number }[] = [
  { count: 1, price: 1 },
  { count: 10, price: 10 },
  { count: 50, price: 45 },
];

/** A box of ingots. */
const CHEST = 10_205;

/**
 * The main prizes, from the rarest to the most common, and how many there are of each. A player wins a single piece, so
 * each one is worth at least as much as a draw costs.
 */
export const prizes: readonly { item: number; number: number }[] = [
  { item: 22_607, number: 3 },
  { item: 22_606, number: 3 },
  { item: 22_605, number: 5 },
  { item: 22_603, number: 5 },
  { item: 22_507, number: 20 },
  { item: 22_506, number: 20 },
  { item: COMPANION_ELIXIR, number: 60 },
  { item: INVITATION, number: 80 },
  { item: WORLD_TOKEN, number: 100 },
  { item: ringEntry(1, FIRST_RING), number: 150 },
  { item: jadeOf(1, Slot.weapon), number: 200 },
  { item: jadeOf(1, Slot.dress), number: 200 },
  { item: CHEST, number: 300 },
  { item: BANNER, number: 500 },
];

/** The small prizes, which most draws give. */
export const trifles: readonly Amount[] = [
  [SMALL_POTION, 5],
  [LARGE_POTION, 3],
  [FIRE_STONE, 1],
  [COMPANION_POWDER, 2],
  [FORTUNE_STONE, 2],
  [IRON, 1],
];

/** Rewards for the number of draws on the same day. */
export const dailyTreasures: readonly { draws: number; reward: Amount }[] = [
  { draws: 1, reward: [LARGE_POTION, 10] },
  { draws: 5, reward: [FIRE_STONE, 3] },
  { draws: 10, reward: [TOKEN, 1] },
  { draws: 20, reward: [IRON, 5] },
  { draws: 50, reward: [TOKEN, 5] },
  { draws: 80, reward: [JADE, 5] },
  { draws: 120, reward: [COLD_IRON, 3] },
  { draws: 200, reward: [TOKEN, 20] },
];

/** Goods of the shop that takes points. */
interface Good {
  page: number;
  goods: Amount;
  /** The price in points. */
  price: number;
  /** How many times a player can buy them; 0 for any number. */
  limit: number;
  text: string;
}

/** All goods of this shop. */
export const goods: readonly Good[] = [
  { page: 1, goods: [FIRE_STONE, 2], price: 5, limit: 0, text: '可晋升官职，也可激活神兵与称号' },
  { page: 1, goods: [JADE, 1], price: 12, limit: 0, text: '可激活时装与龙魂' },
  { page: 1, goods: [IRON, 2], price: 10, limit: 20, text: '每日限量兑换' },
  { page: 1, goods: [COMPANION_POWDER, 5], price: 8, limit: 0, text: '幻神的口粮' },
  { page: 1, goods: [TOKEN, 1], price: 20, limit: 5, text: '以积分换一次探宝' },
  { page: 2, goods: [22_507, 1], price: 180, limit: 1, text: '宝库中珍藏的装备' },
  { page: 2, goods: [22_606, 1], price: 600, limit: 1, text: '宝库中珍藏的装备' },
  { page: 2, goods: [INVITATION, 1], price: 60, limit: 5, text: '可召唤一位幻神' },
];

/** The fortunes of the day, from the best to the worst. */
export const FORTUNES = ['大吉', '中吉', '小吉', '平', '末吉'];

/** The treasure hunt: players draw prizes from a store that all share. */
export const treasureTables: FeatureTables = {
  tables: {
    Treasure: tableOfRecords(
      draws.map(({ count, price }, i) => ({ id: i + 1, count, cost: [TOKEN, price] })),
    ),
    TreasureShow: tableOfRecords(
      prizes.map(({ item, number }, i) => ({ id: i + 1, reward: item, number, sort: i + 1 })),
    ),
    TreasureDaily: tableOfRecords(
      dailyTreasures.map(({ draws: count, reward }, i) => ({ id: i + 1, drawTime: count, reward: [reward] })),
    ),
    TreasureChange: tableOfRecords(
      goods.map(({ page, goods: [item, num], price, limit, text }, i) => ({
        id: i + 1,
        type: page,
        aim: item,
        num,
        count: price,
        limitBuy: limit,
        explain: text,
      })),
    ),
    Tageskarte: tableOfRecords(FORTUNES.map((name, i) => ({ id: i + 1, name }))),
  },
  items: [
    thing(TOKEN, '探宝令', 6371, 5, '可在宝库中探宝一次', spentIn(WINDOW)),
    thing(CHEST, '元宝箱', 138, 5, '打开即得60元宝', { subtype: Use.openBox }),
    thing(POINTS, '探宝积分', 6372, 5, '每次探宝都会得到，可兑换宝物'),
  ],
  boxes: { [CHEST]: { text: '打开后可获得以下物品', rewards: [[INGOTS, 60]] } },
  forIngots: [[TOKEN, 50]],
  sales: prizes.map(({ item }) => ({ goods: [[item, 1]], price: [[TOKEN, 1]] })),
  rows: {
    CommonParams: [[129, [HOARD, 200], []]],
    CommercialActivity: [[HUNT, HUNT, '探宝', 0, 1, [1], DAYS, 20_000 + WINDOW, []]],
    ItemWay: [[POINTS, [[WINDOW, 0]], '探宝获得', ['shop'], [0], []]],
  },
  openings: [barIcon(WINDOW, '探宝', 11)],
  notices: {
    record_tips1: "<font color='#f0c674'>{0}</font>获得{1}",
    record_tips2: '获得{0}',
    error_2823_3: '宝库已满，请先取出宝物',
    tips_2823_1: '探宝令不足',
    tips_2823_2: '宝库中已没有这么多宝物',
    tips_2823_3: '宝库已满，请先取出宝物',
    tips_2823_4: '积分不足',
    tips_2823_5: '已达到兑换上限',
    tips_2823_6: '背包已满',
  },
};
