import { ConfigData } from '../../core/ConfigData';
import type { HeroSkill } from '../skill/LearnedSkills';
import { SkillModel } from '../skill/SkillModel';
import { HeroRecords } from './HeroRecords';
import type { HeroVo } from './HeroVo';
import { type HeroInfoRow, starRow } from './heroTables';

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

const FIGHTING = [1, 2, 3];
const ORDERS = 100;

const highestFirst =
  <T>(key: (one: T) => number) =>
  (one: T, other: T) =>
    key(other) - key(one);

/** Companions in the orders in which windows and the skill bar want them. */
export abstract class HeroLists extends HeroRecords {
  private _tabHeroAry: HeroTabVo[] | null = null;

  /** Every companion there is, by groups; those that the player has come first. */
  getTabAllHero(): readonly HeroTabVo[] {
    this._tabHeroAry ??= this.groupAll();
    const key = ({ heroId, quality, order }: HeroTabVo) =>
      1_000_000 * ((this.hasHero(heroId) ? 10 : 0) + quality) + (ORDERS - order);
    for (const { subList } of this._tabHeroAry) subList.sort(highestFirst(key));
    return this._tabHeroAry;
  }

  /** Who may stand in a slot: those who stand in no other. Kind 0 is any. */
  getChooseHeroList(sign: number, slot: number): HeroVo[] {
    const key = (hero: HeroVo) =>
      10_000_000 * ((hero.zhen > 0 ? 10 : 0) + hero.quit) +
      1_000_000 * hero.star +
      1000 * hero.level +
      100 * (10 - hero.sign) +
      hero.sort;
    return this.heroAry
      .filter((hero) => (sign === 0 || hero.sign === sign) && (hero.zhen === 0 || hero.zhen === slot))
      .sort(highestFirst(key));
  }

  /** The book of cards. */
  getHeroByType(sign = 0): HeroInfoRow[] {
    return Object.values(ConfigData.ins.HeroInfo)
      .filter(({ show, signs }) => show === 1 && (sign === 0 || signs === sign))
      .sort((a, b) => a.order - b.order);
  }

  /** Skills of those who fight, as far as the player may cast them. */
  getHeroSkillList(): HeroSkill[] {
    return FIGHTING.flatMap((slot) => {
      const hero = this.getZhengInfo(slot);
      const skill = hero && starRow(hero.id, hero.star)?.skill;
      return (skill && SkillModel.ins.heroList.get(skill)) || [];
    });
  }

  /** Skills of all companions, the best first. */
  getHasHeroSkill(): number[] {
    return [...this.heroAry]
      .sort(highestFirst(({ quit2, sort }) => 1000 * quit2 + (ORDERS - sort)))
      .map(({ skillId }) => skillId)
      .filter((skill) => skill > 0);
  }

  /** Slots whose companions bring a skill, the last first. */
  getZhenNum(): number[] {
    return this.heroAry
      .filter(({ zhen, skillId }) => FIGHTING.includes(zhen) && skillId > 0)
      .map(({ zhen }) => zhen)
      .sort((a, b) => b - a);
  }

  hasZhen(): boolean {
    return this.heroAry.some(({ zhen }) => FIGHTING.includes(zhen));
  }

  /** What the next stars of all companions take. */
  getHeroStarItems(): number[] {
    return this.heroAry.flatMap(({ id, star }) => starRow(id, star)?.cost.map(([item]) => item) ?? []);
  }

  private groupAll(): HeroTabVo[] {
    const groups = new Map<number, HeroTabVo>();
    for (const { index, order, quality, quality2: tabQue } of Object.values(ConfigData.ins.HeroInfo)) {
      const head = { type: TabType.group, tabQue, heroId: -1, order: 0, quality: 0, subList: [] };
      const group = groups.get(tabQue) ?? head;
      groups.set(tabQue, group);
      group.subList.push({ type: TabType.hero, tabQue, heroId: index, order, quality, subList: [] });
    }
    return [...groups.values()].sort(highestFirst(({ tabQue }) => tabQue));
  }
}
