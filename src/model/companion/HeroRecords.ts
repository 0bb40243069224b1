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

/** The server's data about the player's companions. `HeroModel` adds everything that is calculated from this data. */
export abstract class HeroRecords extends BaseClass {
  /** The player's companions, in the order in which the server first sent them. */
  readonly heroAry: HeroVo[] = [];
  /** Level of all companions. */
  heroLv = 1;
  /** Experience that all companions have in their present level. */
  heroExp = 0;
  /** Mode in which the companions behave, from 0 to 2; −1 until the server has sent it. */
  heroState = -1;
  /** Numbers of the open slots of the formation. */
  private readonly _openZhenId = new Set<number>();
  private zhenAry: HeroPositionRow[] | null = null;

  upHeroAllLv(level: number, exp: number): void {
    this.heroLv = Math.max(level, 1);
    this.heroExp = exp;
    for (const hero of this.heroAry) {
      hero.level = this.heroLv;
      hero.exp = exp;
    }
  }

  /** Sets the star and the power of a companion. If the player doesn't have the companion yet, it is added. */
  upHeroStarInfo(id: number, star: number, power = 0): void {
    const known = this.getHeroSInfo(id);
    const hero = known ?? this.addHero(id);
    if (!hero) return;
    hero.star = star;
    hero.zhanli = power;
    const skill = starRow(id, star)?.skill;
    if (skill !== undefined) hero.skillId = skill;
    else if (!known) hero.skillId = this.getHeroCfg(id)?.skill ?? 0;
    if (hero.zhen > 0) this.learnSkill(hero);
  }

  /** Sets the star of a companion's card. */
  upHeroTuJianInfo(id: number, cardStar: number): void {
    const hero = this.getHeroSInfo(id) ?? this.addHero(id);
    if (hero) hero.cardStar = cardStar;
  }

  /** Puts a companion into a slot of the formation; 0 empties the slot. The server sends only open slots. */
  upHeroZhenInfo(slot: number, heroId: number): void {
    this._openZhenId.add(slot);
    if (heroId === 0) {
      this.clearSlot(slot);
      return;
    }
    const hero = this.getHeroSInfo(heroId) ?? this.addHero(heroId);
    if (!hero) return;
    this.clearSlot(slot);
    hero.zhen = slot;
    hero.zhenType = this.getZhenCfg(slot)?.type ?? 0;
    hero.skillId = starRow(heroId, hero.star)?.skill ?? this.getHeroCfg(heroId)?.skill ?? 0;
    this.learnSkill(hero);
  }

  private clearSlot(slot: number): void {
    for (const hero of this.heroAry) {
      if (hero.zhen === slot) {
        hero.zhen = 0;
        hero.zhenType = 0;
      }
    }
  }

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

  /** Star of a companion's card; −1 if the card isn't activated. */
  getCardStarValue(id: number): number {
    return this.getHeroSInfo(id)?.cardStar ?? -1;
  }

  /** Star of a companion's card; 0 also if the card isn't activated. */
  getHeroCardStar(id: number): number {
    return Math.max(this.getCardStarValue(id), 0);
  }

  /** The companion that the player got first. */
  getFirstHero(): HeroVo | undefined {
    return this.heroAry[0];
  }

  /** Whether a slot of the formation is open. */
  getIsOpenZhen(slot: number): boolean {
    return this._openZhenId.has(slot);
  }

  get openSlots(): readonly number[] {
    return [...this._openZhenId].filter((slot) => this.getZhenCfg(slot));
  }

  /** The companions in the formation. */
  get placed(): HeroVo[] {
    return this.heroAry.filter(({ zhen }) => zhen > 0);
  }

  /** The companion in a slot. */
  getZhengInfo(slot: number): HeroVo | null {
    return this.placed.find(({ zhen }) => zhen === slot) ?? null;
  }

  /** Id of the companion in a slot; 0 for an empty slot. */
  getZhengId(slot: number): number {
    return this.getZhengInfo(slot)?.id ?? 0;
  }

  /** The slot of a companion; 0 if it is outside the formation. */
  getZhenIdByHeroId(id: number): number {
    return this.getHeroSInfo(id)?.zhen ?? 0;
  }

  /** 1 for the companion in the first slot, 2 for one in any other slot, 0 for one outside the formation. */
  isHeroZheng(id: number): number {
    return Math.min(this.getZhenIdByHeroId(id), 2);
  }

  /** The skill of a companion at its present star; −1 for none. */
  getSkillIdByHeroId(id: number): number {
    return starRow(id, this.getHeroStar(id))?.skill ?? -1;
  }

  /** Id of the companion with this skill; 0 if the player doesn't have it. */
  getHeroIdBySkill(skill: number): number {
    if (skill === 0) return 0;
    return this.findBySkill(skill)?.id ?? 0;
  }

  /** The slot of the companion with this skill; 0 for none. */
  getHeroZhenIdxBySkillId(skill: number): number {
    return this.findBySkill(skill)?.zhen ?? 0;
  }

  getHeroStarInfoBySkillId(skill: number): HeroStarRow | null {
    return firstBy(ConfigData.ins().HeroStar, { skill }) ?? null;
  }

  /** Id of the figure of the companion with this skill; −1 for none. */
  getHeroModeBySkillId(skill: number): number {
    return this.getHeroStarInfoBySkillId(skill)?.heroModel ?? -1;
  }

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

  /** All slots of the formation, in their order. */
  getZhenAry(): readonly HeroPositionRow[] {
    this.zhenAry ??= Object.values(ConfigData.ins().HeroPosition).sort((a, b) => a.index - b.index);
    return this.zhenAry;
  }

  /** The companion with this skill, at any level of the skill: skill plans may contain an earlier level. */
  private findBySkill(skill: number): HeroVo | undefined {
    return this.heroAry.find(({ skillId }) => SkillModel.ins().records.isSameSkill(skillId, skill));
  }

  /** Lets the player cast the companion's skill, so that it can be put on a quick key. */
  private learnSkill({ skillId }: HeroVo): void {
    if (skillId > 0) SkillModel.ins().learned.upHeroSkill({ id: skillId, level: 1, train: -1 });
  }

  /** Adds a new companion to the player's. Returns null if the tables don't contain it. */
  private addHero(id: number): HeroVo | null {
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
