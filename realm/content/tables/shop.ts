import { rowsOf } from './features';
import { items } from './items';
import type { Badge, Good } from './rows';
import { tableOfRecords } from './table';

interface Offer {
  id: number;
  entry: number;
  /** The tab: gold or ingots. */
  shopType: 1 | 2;
  /** 1 gold, 2 ingots. */
  costType: 1 | 2;
  cost: number;
  /** How many a player may buy; 0 for any number. */
  limitBuy: number;
  itemType: Badge;
}

const forGold: readonly Good[] = [
  [10038, 5],
  [10039, 20],
  [1010056, 30],
  [10037, 40],
  [10040, 10],
  [1010055, 15],
  [12101, 60],
  [14008, 80],
  [15200, 50],
  [12001, 40],
  [13002, 30],
  [13021, 100],
  [1018190, 200, 5, 1],
  [20401, 120, 2, 1],
  [20201, 250, 2, 1],
  [20301, 800, 1, 3],
  ...rowsOf('forGold'),
];

const forIngots: readonly Good[] = [
  [10202, 10, 2, 2],
  [10301, 20, 10, 1],
  [13022, 15],
  [13024, 12],
  [13025, 60, 5, 1],
  [13003, 288, 1, 3],
  [13026, 388, 1, 3],
  [14002, 25],
  [15201, 18],
  [12003, 16],
  [12004, 48],
  [13001, 30],
  [1018173, 10],
  [10033, 35],
  [10086, 100],
  [1019006, 8, 20, 2],
  ...rowsOf('forIngots'),
];

const offersOf = (kind: 1 | 2, rows: readonly Good[]): Offer[] =>
  rows.map(([entry, cost, limitBuy = 0, itemType = 0], i) => ({
    id: kind * 100 + i + 1,
    entry,
    shopType: kind,
    costType: kind,
    cost,
    limitBuy,
    itemType,
  }));

export const offers: readonly Offer[] = [...offersOf(1, forGold), ...offersOf(2, forIngots)];

/** Equipment says nothing about itself. */
const PRAISE: Record<number, string> = {
  20201: '铁匠老赵亲手打造的头盔，能挡下不少刀剑',
  20301: '镶着红玉的戒指，提升攻击与暴击',
  20401: '结实耐穿的皮靴，走南闯北少不了它',
};
const aboutItem = (entry: number): string =>
  PRAISE[entry] ?? String(items.find((item) => item.entry === entry)?.description ?? '');

export const shopTables = {
  ShopItem: tableOfRecords(
    offers.map(({ id, entry, shopType, costType, cost, limitBuy, itemType }) => ({
      id,
      entry,
      shopType,
      costType,
      cost,
      limitBuy,
      itemType,
      description: aboutItem(entry),
    })),
  ),
};
