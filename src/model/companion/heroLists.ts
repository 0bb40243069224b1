import { ConfigData } from '../../core/ConfigData';
import { HeroModel } from './HeroModel';
import type { HeroVo } from './HeroVo';
import type { HeroInfoRow } from './heroTables';

export const TabType = { group: 1, hero: 2 } as const;

/** A line of the list of all companions: the title of a group, or a companion. */
export interface HeroTabVo {
  /** A value of `TabType`. */
  type: number;
  /** Number of the group. A higher group is better. */
  tabQue: number;
  /** Id of the companion; −1 if this line is the title of a group. */
  heroId: number;
  order: number;
  quality: number;
  /** The companions of the group. Empty if this line is a companion. */
  subList: HeroTabVo[];
}

/** The `order` of all companions is below this number. */
const ORDERS = 100;

/** Returns a function for `sort` that puts the entries with the highest key first. */
const highestFirst =
  <Entry>(key: (entry: Entry) => number) =>
  (a: Entry, b: Entry) =>
    key(b) - key(a);

/**
 * All companions of the game by groups, the best group first. In each group, the player's own companions come first.
 */
export function getTabAllHero(): HeroTabVo[] {
  const groups = new Map<number, HeroTabVo>();
  for (const { index, order, quality, quality2: tabQue } of Object.values(ConfigData.ins().HeroInfo)) {
    const head = { type: TabType.group, tabQue, heroId: -1, order: 0, quality: 0, subList: [] };
    const group = groups.get(tabQue) ?? head;
    groups.set(tabQue, group);
    group.subList.push({ type: TabType.hero, tabQue, heroId: index, order, quality, subList: [] });
  }
  // The player's own companions get the highest keys. After that, the quality counts, and then a low `order`.
  const key = ({ heroId, quality, order }: HeroTabVo) => {
    const isOwned = HeroModel.ins().hasHero(heroId);
    return 1_000_000 * ((isOwned ? 10 : 0) + quality) + (ORDERS - order);
  };
  for (const { subList } of groups.values()) subList.sort(highestFirst(key));
  return [...groups.values()].sort(highestFirst(({ tabQue }) => tabQue));
}

/**
 * The companions that the player can put into a slot: the present one and those outside the formation. `sign` 0 is any
 * kind.
 */
export function getChooseHeroList(sign: number, slot: number): HeroVo[] {
  // The present companion gets the highest key. After that, the quality, star, level and kind count, in this order.
  const key = (hero: HeroVo) =>
    10_000_000 * ((hero.zhen > 0 ? 10 : 0) + hero.quit) +
    1_000_000 * hero.star +
    1000 * hero.level +
    100 * (10 - hero.sign) +
    hero.sort;
  return HeroModel.ins()
    .heroAry.filter((hero) => (sign === 0 || hero.sign === sign) && (hero.zhen === 0 || hero.zhen === slot))
    .sort(highestFirst(key));
}

/** The companions in the book of cards, of one kind or (for 0) of all kinds. */
export function getHeroByType(sign = 0): HeroInfoRow[] {
  return Object.values(ConfigData.ins().HeroInfo)
    .filter(({ show, signs }) => show === 1 && (sign === 0 || signs === sign))
    .sort((a, b) => a.order - b.order);
}

/** Skills of all companions that the player has. Those of the best companions come first. */
export function getHasHeroSkill(): number[] {
  return [...HeroModel.ins().heroAry]
    .sort(highestFirst(({ quit2, sort }) => 1000 * quit2 + (ORDERS - sort)))
    .map(({ skillId }) => skillId)
    .filter((skill) => skill > 0);
}
