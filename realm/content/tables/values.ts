import { mountGear, mounts, Slot, TIERS, tierEntry } from './equipment';
import {
  AMBER,
  AMETHYST,
  BANNER,
  BONE_AXE,
  COLD_IRON,
  COMPANION_ELIXIR,
  COMPANION_PILL,
  COMPANION_POWDER,
  EXPERIENCE_PILL,
  FIRE_STONE,
  FLAME_BLADE,
  FORTUNE_STONE,
  GILDED_ARMOUR,
  INVITATION,
  IRON,
  IRON_HELMET,
  JADE,
  LARGE_EXPERIENCE_PILL,
  LARGE_POTION,
  LAVA_BLADE,
  LEATHER_BOOTS,
  LEOPARD_SOUL,
  LORD_BOX,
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
  SWAN_SWORD,
  TALISMAN,
  TONIC,
  TOWN_SCROLL,
  YELUO_CONTRACT,
} from './itemIds';
import { GOLD, INGOTS } from './money';
import type { Amount } from './rows';

/** How much gold one ingot is worth. The shop sells gold at this rate. */
export const GOLD_PER_INGOT = 25;

/** The values of items that the shop sells for gold. */
const inGold: Readonly<Record<number, number>> = {
  [SMALL_POTION]: 5,
  [LARGE_POTION]: 20,
  [TOWN_SCROLL]: 30,
  [TONIC]: 40,
  [MANA_POTION]: 10,
  [RANDOM_SCROLL]: 15,
  [SKILL_PAGE]: 60,
  [LUCKY_STONE]: 80,
  [IRON]: 50,
  [FIRE_STONE]: 40,
  [JADE]: 140,
  [PET_FOOD]: 30,
  [COMPANION_POWDER]: 100,
  [INVITATION]: 1500,
  1018190: 200,
  // The tokens that call demons, from the weakest to the strongest.
  13998: 600,
  13999: 1500,
  14001: 4000,
  [LEATHER_BOOTS]: 120,
  [IRON_HELMET]: 250,
  [RUBY_RING]: 800,
};

/** The sets of equipment: the value of a piece in ingots, by the position of the set in `TIERS`. */
const SET_VALUES = [5, 10, 15, 40, 110, 300];
const SET_SLOTS = Object.values(Slot).filter((slot) => slot > Slot.dress && slot < Slot.medal);

/** The values of dearer items, in ingots. */
const inIngots: Readonly<Record<number, number>> = {
  [STARTER_BOX]: 10,
  [EXPERIENCE_PILL]: 20,
  [LARGE_EXPERIENCE_PILL]: 35,
  [COMPANION_PILL]: 15,
  [COMPANION_ELIXIR]: 100,
  [STAR_SOUL]: 5,
  [BANNER]: 60,
  [LEOPARD_SOUL]: 288,
  [QINGLUAN_CONTRACT]: 250,
  [YELUO_CONTRACT]: 375,
  [FORTUNE_STONE]: 25,
  [COLD_IRON]: 18,
  [AMETHYST]: 16,
  [AMBER]: 48,
  [TALISMAN]: 30,
  1018173: 10,
  [RENAME_CARD]: 100,
  [LORD_BOX]: 200,
  1019006: 1000 / GOLD_PER_INGOT,
  [BONE_AXE]: 30,
  [LAVA_BLADE]: 50,
  [SWAN_SWORD]: 70,
  [FLAME_BLADE]: 90,
  [GILDED_ARMOUR]: 50,
  ...Object.fromEntries(
    TIERS.flatMap((_tier, i) => SET_SLOTS.map((slot) => [tierEntry(i, slot), SET_VALUES[i]])),
  ),
  ...Object.fromEntries(mountGear.map(({ id, step }) => [id, 40 * step])),
  ...Object.fromEntries(mounts.map(({ id }, i) => [id, 200 * (i + 1)])),
};

/**
 * The value of one piece of each item, in gold. All windows that sell or buy these items take their prices from here.
 * Items that only the shop sells have their price in the feature that adds them.
 */
export const values: ReadonlyMap<number, number> = new Map([
  [GOLD, 1],
  [INGOTS, GOLD_PER_INGOT],
  ...Object.entries(inGold).map(([item, gold]) => [Number(item), gold] as const),
  ...Object.entries(inIngots).map(([item, ingots]) => [Number(item), ingots * GOLD_PER_INGOT] as const),
]);

/** The value of some items together, in gold. Throws an error if one of them isn't in `values`. */
export const worthOf = (things: readonly Amount[]): number =>
  things.reduce((sum, [item, count]) => {
    const value = values.get(item);
    if (value === undefined) throw new Error(`item ${item} has no value`);
    return sum + value * count;
  }, 0);

/**
 * The price of some items in ingots, or in another item that pays for them. With a `share` below 1 they are cheaper. The
 * price is rounded down, but never 0.
 */
export const priceOf = (things: readonly Amount[], { share = 1, money = INGOTS } = {}): number =>
  Math.max(Math.floor((worthOf(things) * share) / worthOf([[money, 1]]) + 1e-9), 1);
