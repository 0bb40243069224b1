import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { Logger } from '../../core/Logger';
import { firstBy } from '../../core/lookups';
import { SkillModel } from '../skill/SkillModel';
import { HeroVo } from './HeroVo';
import {
  cardRow,
  type HeroInfoRow,
  type HeroLevelRow,
  type HeroPositionRow,
  type HeroStarRow,
  starRow,
} from './heroTables';

/** What the server reported about the player's companions, and simple questions about it. */
export abstract class HeroRecords extends BaseClass {
  /** In the order in which they were first reported. */
  readonly heroAry: HeroVo[] = [];
  heroLv = 1;
  heroExp = 0;
  /** How the companions behave: 0 to 2; −1 until it is known. */
  heroState = -1;
  private readonly _openZhenId = new Set<number>();
  private zhenAry: HeroPositionRow[] | null = null;

  // Reports

  upHeroAllLv(level: number, exp: number): void {
    this.heroLv = Math.max(level, 1);
    this.heroExp = exp;
    for (const hero of this.heroAry) Object.assign(hero, { level: this.heroLv, exp });
  }

  upHeroStarInfo(id: number, star: number, power = 0): void {
    const known = this.getHeroSInfo(id);
    const hero = known ?? this.join(id);
    if (!hero) return;
    Object.assign(hero, { star, zhanli: power });
    const skill = starRow(id, star)?.skill;
    if (skill !== undefined || !known) hero.skillId = skill ?? this.getHeroCfg(id)?.skill ?? 0;
    if (hero.zhen > 0) this.learnSkill(hero);
  }

  upHeroTuJianInfo(id: number, cardStar: number): void {
    const hero = this.getHeroSInfo(id) ?? this.join(id);
    if (hero) hero.cardStar = cardStar;
  }

  /** A slot that is reported is open; without a companion it is empty. */
  upHeroZhenInfo(slot: number, heroId: number): void {
    this._openZhenId.add(slot);
    const hero = heroId === 0 ? null : (this.getHeroSInfo(heroId) ?? this.join(heroId));
    if (heroId !== 0 && !hero) return;
    for (const one of this.heroAry) if (one.zhen === slot) Object.assign(one, { zhen: 0, zhenType: 0 });
    if (!hero) return;
    hero.zhen = slot;
    hero.zhenType = this.getZhenCfg(slot)?.type ?? 0;
    hero.skillId = starRow(heroId, hero.star)?.skill ?? this.getHeroCfg(heroId)?.skill ?? 0;
    this.learnSkill(hero);
  }

  // Companions

  getHeroSInfo(id: number): HeroVo | null {
    return this.heroAry.find((hero) => hero.id === id) ?? null;
  }

  hasHero(id: number): boolean {
    return this.getHeroSInfo(id) !== null;
  }

  getHeroStar(id: number): number {
    return this.getHeroSInfo(id)?.star ?? 0;
  }

  getHeroLv(id: number): number {
    return this.getHeroSInfo(id)?.level ?? 0;
  }

  getCardStarValue(id: number): number {
    return this.getHeroSInfo(id)?.cardStar ?? -1;
  }

  getHeroCardStar(id: number): number {
    return Math.max(this.getCardStarValue(id), 0);
  }

  /** The one whom the player had first. */
  getFirstHero(): HeroVo | undefined {
    return this.heroAry[0];
  }

  // The formation

  getIsOpenZhen(slot: number): boolean {
    return this._openZhenId.has(slot);
  }

  get openSlots(): readonly number[] {
    return [...this._openZhenId].filter((slot) => this.getZhenCfg(slot));
  }

  get placed(): HeroVo[] {
    return this.heroAry.filter(({ zhen }) => zhen > 0);
  }

  getZhengInfo(slot: number): HeroVo | null {
    return this.placed.find(({ zhen }) => zhen === slot) ?? null;
  }

  getZhengId(slot: number): number {
    return this.getZhengInfo(slot)?.id ?? 0;
  }

  getZhenIdByHeroId(id: number): number {
    return this.getHeroSInfo(id)?.zhen ?? 0;
  }

  /** 1 for the first slot, 2 for any other, 0 for none. */
  isHeroZheng(id: number): number {
    return Math.min(this.getZhenIdByHeroId(id), 2);
  }

  // Skills

  getSkillIdByHeroId(id: number): number {
    return starRow(id, this.getHeroStar(id))?.skill ?? -1;
  }

  getHeroIdBySkill(skill: number): number {
    return (skill !== 0 && this.ofSkill(skill)?.id) || 0;
  }

  getHeroZhenIdxBySkillId(skill: number): number {
    return this.ofSkill(skill)?.zhen ?? 0;
  }

  getHeroStarInfoBySkillId(skill: number): HeroStarRow | null {
    return firstBy(ConfigData.ins().HeroStar, { skill }) ?? null;
  }

  getHeroModeBySkillId(skill: number): number {
    return this.getHeroStarInfoBySkillId(skill)?.heroModel ?? -1;
  }

  // Tables

  getHeroCfg(id: number): HeroInfoRow | undefined {
    return ConfigData.ins().HeroInfo[id];
  }

  getHeroLevelCfg(level: number): HeroLevelRow | undefined {
    return ConfigData.ins().HeroLevel[level];
  }

  getHeroStarCfg(id: number, star: number): HeroStarRow | undefined {
    return starRow(id, star);
  }

  getHeroCardCfg(id: number, cardStar: number): object | undefined {
    return cardRow(id, cardStar);
  }

  getZhenCfg(slot: number): HeroPositionRow | undefined {
    return ConfigData.ins().HeroPosition[slot];
  }

  /** The slots in their order. */
  getZhenAry(): readonly HeroPositionRow[] {
    this.zhenAry ??= Object.values(ConfigData.ins().HeroPosition).sort((a, b) => a.index - b.index);
    return this.zhenAry;
  }

  /** Its skill rises with its star: plans may still know it at an earlier level. */
  private ofSkill(skill: number): HeroVo | undefined {
    return this.heroAry.find(({ skillId }) => SkillModel.ins().records.isSameSkill(skillId, skill));
  }

  /** The player may cast the skill of its star: that is what lies on the quick key. */
  private learnSkill({ skillId }: HeroVo): void {
    if (skillId > 0) SkillModel.ins().learned.upHeroSkill({ id: skillId, level: 1, train: -1 });
  }

  private join(id: number): HeroVo | null {
    const row = this.getHeroCfg(id);
    if (!row) {
      Logger.debug('缺少幻神数据,幻神ID:', id);
      return null;
    }
    const hero = new HeroVo(row, this.heroLv);
    hero.exp = this.heroExp;
    this.heroAry.push(hero);
    return hero;
  }
}
