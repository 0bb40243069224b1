import { rowsOf } from './features';
import {
  AMBER,
  AMETHYST,
  BANNER,
  COLD_IRON,
  COMPANION_PILL,
  COMPANION_POWDER,
  EXPERIENCE_PILL,
  FIRE_STONE,
  FORTUNE_STONE,
  IRON,
  IRON_HELMET,
  LARGE_EXPERIENCE_PILL,
  LARGE_POTION,
  LEATHER_BOOTS,
  LEOPARD_SOUL,
  LUCKY_STONE,
  MANA_POTION,
  PET_FOOD,
  QINGLUAN_CONTRACT,
  RANDOM_SCROLL,
  RENAME_CARD,
  RUBY_RING,
  SKILL_PAGE,
  SMALL_POTION,
  STAR_SOUL,
  STARTER_BOX,
  TALISMAN,
  TONIC,
  TOWN_SCROLL,
} from './itemIds';
import { items } from './items';
import type { Badge, Good } from './rows';
import { tableOfRecords } from './table';

/** A row of the shop. */
interface Offer {
  id: number;
  entry: number;
  /** The page of the shop: 1 for gold, 2 for ingots. */
  shopType: 1 | 2;
  /** The money for the price: 1 gold, 2 ingots. */
  costType: 1 | 2;
  cost: number;
  /** How many a player can buy; 0 for any number. */
  limitBuy: number;
  itemType: Badge;
}

const forGold: readonly Good[] = [
  [SMALL_POTION, 5],
  [LARGE_POTION, 20],
  [TOWN_SCROLL, 30],
  [TONIC, 40],
  [MANA_POTION, 10],
  [RANDOM_SCROLL, 15],
  [SKILL_PAGE, 60],
  [LUCKY_STONE, 80],
  [IRON, 50],
  [FIRE_STONE, 40],
  [PET_FOOD, 30],
  [COMPANION_POWDER, 100],
  [1018190, 200, 5, 1],
  [LEATHER_BOOTS, 120, 2, 1],
  [IRON_HELMET, 250, 2, 1],
  [RUBY_RING, 800, 1, 3],
  ...rowsOf('forGold'),
];

const forIngots: readonly Good[] = [
  [STARTER_BOX, 10, 2, 2],
  [EXPERIENCE_PILL, 20, 10, 1],
  [COMPANION_PILL, 15],
  [STAR_SOUL, 12],
  [BANNER, 60, 5, 1],
  [LEOPARD_SOUL, 288, 1, 3],
  [QINGLUAN_CONTRACT, 388, 1, 3],
  [FORTUNE_STONE, 25],
  [COLD_IRON, 18],
  [AMETHYST, 16],
  [AMBER, 48],
  [TALISMAN, 30],
  [1018173, 10],
  [LARGE_EXPERIENCE_PILL, 35],
  [RENAME_CARD, 100],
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

/** Descriptions for the shop of pieces of equipment, which have none of their own. */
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
