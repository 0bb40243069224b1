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
import { GOLD_PER_INGOT, worthOf } from './values';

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

/** Goods whose price follows from their value. */
type Ware = readonly [entry: number, limitBuy?: number, itemType?: Badge];
/** Adds the price. `unit` is the worth of the money in gold. */
const priced = (wares: readonly Ware[], unit: number): Good[] =>
  wares.map(([entry, ...more]) => [entry, worthOf([[entry, 1]]) / unit, ...more]);

const forGold: readonly Good[] = [
  ...priced(
    [
      [SMALL_POTION],
      [LARGE_POTION],
      [TOWN_SCROLL],
      [TONIC],
      [MANA_POTION],
      [RANDOM_SCROLL],
      [SKILL_PAGE],
      [LUCKY_STONE],
      [IRON],
      [FIRE_STONE],
      [PET_FOOD],
      [COMPANION_POWDER],
      [1018190, 5, 1],
      [LEATHER_BOOTS, 2, 1],
      [IRON_HELMET, 2, 1],
      [RUBY_RING, 1, 3],
    ],
    1,
  ),
  ...rowsOf('forGold'),
];

const forIngots: readonly Good[] = [
  ...priced(
    [
      [STARTER_BOX, 2, 2],
      [EXPERIENCE_PILL, 10, 1],
      [COMPANION_PILL],
      [STAR_SOUL],
      [BANNER, 5, 1],
      [LEOPARD_SOUL, 1, 3],
      [QINGLUAN_CONTRACT, 1, 3],
      [FORTUNE_STONE],
      [COLD_IRON],
      [AMETHYST],
      [AMBER],
      [TALISMAN],
      [1018173],
      [LARGE_EXPERIENCE_PILL],
      [RENAME_CARD],
      [1019006, 20, 2],
    ],
    GOLD_PER_INGOT,
  ),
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
