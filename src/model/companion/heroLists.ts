import { ConfigData } from '../../core/ConfigData';
import { HeroModel } from './HeroModel';
import type { HeroVo } from './HeroVo';
import type { HeroInfoRow } from './heroTables';

export const TabType = { group: 1, hero: 2 } as const;

/** A line of the list of all companions: the head of a group, or one of them. */
export interface HeroTabVo {
  type: number;
  /** The group, by quality. */
  tabQue: number;
  /** −1 for the head of a group. */
  heroId: number;
  order: number;
  quality: number;
  subList: HeroTabVo[];
}

const ORDERS = 100;

const highestFirst =
  <T>(key: (one: T) => number) =>
  (one: T, other: T) =>
    key(other) - key(one);

/** Every companion there is, by groups; those that the player has come first. */
export function getTabAllHero(): HeroTabVo[] {
  const groups = new Map<number, HeroTabVo>();
  for (const { index, order, quality, quality2: tabQue } of Object.values(ConfigData.ins().HeroInfo)) {
    const head = { type: TabType.group, tabQue, heroId: -1, order: 0, quality: 0, subList: [] };
    const group = groups.get(tabQue) ?? head;
    groups.set(tabQue, group);
    group.subList.push({ type: TabType.hero, tabQue, heroId: index, order, quality, subList: [] });
  }
  const key = ({ heroId, quality, order }: HeroTabVo) =>
    1_000_000 * ((HeroModel.ins().hasHero(heroId) ? 10 : 0) + quality) + (ORDERS - order);
  for (const { subList } of groups.values()) subList.sort(highestFirst(key));
  return [...groups.values()].sort(highestFirst(({ tabQue }) => tabQue));
}

/** Who may stand in a slot: those who stand in no other. Kind 0 is any. */
export function getChooseHeroList(sign: number, slot: number): HeroVo[] {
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

/** The book of cards. */
export function getHeroByType(sign = 0): HeroInfoRow[] {
  return Object.values(ConfigData.ins().HeroInfo)
    .filter(({ show, signs }) => show === 1 && (sign === 0 || signs === sign))
    .sort((a, b) => a.order - b.order);
}

/** Skills of all companions, the best first. */
export function getHasHeroSkill(): number[] {
  return [...HeroModel.ins().heroAry]
    .sort(highestFirst(({ quit2, sort }) => 1000 * quit2 + (ORDERS - sort)))
    .map(({ skillId }) => skillId)
    .filter((skill) => skill > 0);
}
