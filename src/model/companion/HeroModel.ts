import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { Lang } from '../../core/texts/Lang';
import { BagModel } from '../item/BagModel';
import { firstMissing } from '../item/cost';
import { RoleModel } from '../role/RoleModel';
import { HERO_KEYS } from '../skill/heroKeys';
import { QuickSlots } from '../skill/QuickSlots';
import { SkillModel } from '../skill/SkillModel';
import { HeroRecords } from './HeroRecords';
import { cardRow, type HeroPositionRow, type ItemCost, isMainSlot, starRow } from './heroTables';

/** Attributes by their columns. */
interface AttributeSums {
  /** Somebody gives any. */
  has: boolean;
  [column: string]: number | boolean;
}

interface FormationSums extends AttributeSums {
  hurtValue: number;
  grow: number;
}

/** Rows of `CommonParams` with the materials, the greatest last. */
const MATERIALS = [69, 68, 67];
/** Slots whose companions fight. */
const FIGHTING = [1, 2, 3];
const WHOLE = 10_000;
const MODES = 3;

const sum = (numbers: readonly number[]): number => numbers.reduce((all, one) => all + one, 0);
const hasAll = (cost: readonly ItemCost[] | undefined): boolean =>
  Boolean(cost?.length && firstMissing(cost) === undefined);

function addNumbers(sums: AttributeSums, row: object, share: (value: number) => number): void {
  for (const [column, value] of Object.entries(row))
    if (typeof value === 'number') sums[column] = Number(sums[column] ?? 0) + Math.floor(share(value));
}

/** The player's companions: what they give him, and what he can do for them. */
export class HeroModel extends HeroRecords {
  /** Quick keys of the skills of slots 1 to 3, and the same from the last to the first. */
  readonly heroSkillPos = HERO_KEYS;
  readonly heroSkillPos2 = [15, 14, 13];
  /** What gives experience, and how much. */
  matersAry: readonly ItemCost[] = [];
  /** What the companions added to a blow when `noteHurt` was last called. */
  private notedHurt = 0;
  /** Who has just come into the formation: it appears with a light. */
  zhenEffHeroId = 0;
  /** The page on which the window was seen last, from 1. */
  tabIdx = 0;
  /** The window leads the player. */
  hasGuide = false;
  /** Why the companions can't rise. */
  lvStr = '';
  private isfirst = false;
  private readonly zhenOpen = new Set<number>();

  initMaters(): void {
    if (this.matersAry.length > 0) return;
    this.matersAry = MATERIALS.flatMap((row) => {
      const [item, exp] = ConfigData.ins().CommonParams[row]?.Params ?? [];
      return item && exp ? [[item, exp]] : [];
    });
  }

  isXunJia(id: number): boolean {
    return id === ItemConst.JU_JIA_ID;
  }

  /** What the modes button changes to. */
  getNextHeroState(): number {
    return (this.heroState + 1) % MODES;
  }

  // What they give

  /** What the formation gives. */
  getZhengAttvo(): FormationSums {
    const sums: FormationSums = { has: false, hurtValue: 0, grow: 0 };
    for (const { id, star, level, zhen, zhenType } of this.placed) {
      sums.has = true;
      const growth = starRow(id, star)?.grow;
      const factor = growth === undefined ? 1 : growth / WHOLE;
      const row = this.getHeroLevelCfg(level);
      const slot = this.getZhenCfg(zhen);
      if (isMainSlot(zhenType)) {
        sums.grow += growth ?? 0;
        sums.hurtValue += Math.floor((row?.hurt ?? 0) * factor);
      }
      if (row && slot) addNumbers(sums, row, (value) => value * factor * (slot.change / WHOLE));
    }
    return sums;
  }

  /** What the companions add to a blow. */
  get hurtValue(): number {
    return this.getZhengAttvo().hurtValue;
  }

  /** Keeps what the companions add to a blow now. @returns how much more that is than before, once it is known. */
  noteHurt(): number {
    const { has, hurtValue } = this.getZhengAttvo();
    const gain = hurtValue - this.notedHurt;
    const isCelebrated = has && this.isfirst && gain > 0;
    if (has && gain !== 0) this.isfirst = true;
    this.notedHurt = hurtValue;
    return isCelebrated ? gain : 0;
  }

  /** What the cards give. */
  getTujianAttVo(): AttributeSums {
    const sums: AttributeSums = { has: false };
    for (const { id, cardStar } of this.heroAry) {
      if (cardStar < 0) continue;
      sums.has = true;
      addNumbers(sums, cardRow(id, cardStar) ?? {}, Number);
    }
    return sums;
  }

  getZhengFight(): number {
    return sum(this.placed.map(({ zhanli }) => zhanli));
  }

  getTotalFight(): number {
    return sum(this.heroAry.map(({ zhanli }) => zhanli));
  }

  hasZhenHero(): number {
    return this.placed.length;
  }

  hasNoInZheng(): boolean {
    return this.placed.length < this.heroAry.length;
  }

  getMaxLevel(): number {
    return Math.max(0, ...this.heroAry.map(({ level }) => level));
  }

  // Experience

  /** All that led up to a level. */
  getHeroExpByLv(level: number): number {
    const rows = Object.values(ConfigData.ins().HeroLevel).filter((row) => row.level < level);
    return sum(rows.map(({ exp }) => exp));
  }

  getBagHeroExp(): number {
    return sum(this.matersAry.map(([item, exp]) => BagModel.ins().getItemCount(item) * exp));
  }

  /** How many of a material bring the companions as far as it and the player's level allow; one when they may rise. */
  getUpUseNum(_heroId: number, itemId: number, itemExp: number, curExp: number, level: number): number {
    const available = BagModel.ins().getItemCount(itemId) * itemExp;
    const rowOf = (next: number) => {
      const row = this.getHeroLevelCfg(next);
      return row && row.heroLevel <= RoleModel.ins().info.level ? row : undefined;
    };
    if (!rowOf(level)) return 0;
    let used = -curExp;
    for (let next = level, row = rowOf(level); row && used < available; row = rowOf(++next)) used += row.exp;
    return Math.max(Math.ceil(Math.min(used, available) / itemExp), 1);
  }

  /** The materials that are worth some experience; what is less than the smallest is lost. */
  getReturnExpAry(exp: number): ItemCost[] {
    let left = exp;
    return [...this.matersAry].reverse().flatMap(([item, worth]): ItemCost[] => {
      const count = Math.floor(left / worth);
      left -= count * worth;
      return count > 0 ? [[item, count]] : [];
    });
  }

  /** Whether the player's level lets the companions rise; `lvStr` says what is missing. */
  isHeroCanLv(): boolean {
    const row = this.getHeroLevelCfg(this.heroLv);
    if (!row) return false;
    this.lvStr = Lang.get('hero_tips8', row.heroLevel);
    return row.heroLevel <= RoleModel.ins().info.level;
  }

  // Those who fight

  hasZhen(): boolean {
    return this.heroAry.some(({ zhen }) => FIGHTING.includes(zhen));
  }

  /** Slots whose companions bring a skill, the last first. */
  getZhenNum(): number[] {
    return this.heroAry
      .filter(({ zhen, skillId }) => FIGHTING.includes(zhen) && skillId > 0)
      .map(({ zhen }) => zhen)
      .sort((a, b) => b - a);
  }

  /** Their skills, as far as the player may cast them. */
  get skillIds(): number[] {
    return FIGHTING.flatMap((slot) => {
      const hero = this.getZhengInfo(slot);
      const skill = hero && starRow(hero.id, hero.star)?.skill;
      return skill && SkillModel.ins().learned.heroList.has(skill) ? [skill] : [];
    });
  }

  /** The quick key of the first slot that is open and brings no skill yet; −1 for none. */
  getHeroGridIdx(): number {
    const keys = QuickSlots.ins();
    return (
      this.heroSkillPos.find((key, i) => this.getIsOpenZhen(i + 1) && keys.getSkillByIndex(key) <= 0) ?? -1
    );
  }

  // Slots

  /** What a slot waits for; "_" once it could open. */
  getZhenOpenStr(slot: number): string | null {
    const row = this.getZhenCfg(slot);
    if (!row) return null;
    if (this.isReached(row)) this.zhenOpen.add(slot);
    return this.zhenOpen.has(slot) ? '_' : openText(row);
  }

  isReached({ open: [turn, least] }: HeroPositionRow): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    return zslevel >= turn && level >= least;
  }

  // Red points

  /** Something can be done about their level or formation, and about their stars. */
  hasLevelRed(): boolean {
    return this.hasHeroLevelRed() || this.hasHeroZhenRed();
  }

  hasStarRed(): boolean {
    return this.hasHeroStarRed() || this.hasHeroTuJianRed();
  }

  hasHeroLevelRed(): boolean {
    if (this.heroAry.length === 0 || !this.isHeroCanLv()) return false;
    const needed = (this.getHeroLevelCfg(this.heroLv)?.exp ?? 0) - this.heroExp;
    return needed > 0 && this.getBagHeroExp() >= needed;
  }

  hasHeroStarRed(): boolean {
    return this.heroAry.some(({ id, star }) => hasAll(starRow(id, star)?.cost));
  }

  hasRedByHeroId(id: number): boolean {
    const hero = this.getHeroSInfo(id);
    return hero !== null && hasAll(starRow(id, hero.star)?.cost);
  }

  hasTypeQueRed(group: number): boolean {
    return this.heroAry.some(({ id, quit2 }) => quit2 === group && this.hasRedByHeroId(id));
  }

  /** Cards never call for attention. */
  hasHeroTuJianRed(): boolean {
    return false;
  }

  /** 1 for a card that can be activated, 2 for one that can rise. */
  getHeroCardActType(id: number): number {
    const hero = this.getHeroSInfo(id);
    if (hero?.cardStar === -1) return 1;
    return hero && hero.cardStar < hero.star ? 2 : 0;
  }

  /** Somebody could stand in a slot, or stand there instead of a lesser one. */
  hasHeroZhenRed(): boolean {
    const hasRoom = this.openSlots.some((slot) => !this.getZhengInfo(slot));
    return (hasRoom && this.hasNoInZheng()) || this.hasZhenPao();
  }

  hasZhenPao(): boolean {
    const lowest = Math.min(...this.placed.map(({ quit2 }) => quit2));
    return this.hasBetterThan(Number.isFinite(lowest) ? lowest : 0);
  }

  /** The slot that somebody should go to: an empty one, else that of the least companion. */
  hasZhenPaoByIdx(slot: number): boolean {
    if (!this.hasNoInZheng()) return false;
    const empty = this.openSlots.filter((one) => !this.getZhengInfo(one));
    if (empty.length > 0) return empty.includes(slot);
    const quality = this.getZhengInfo(slot)?.quit2;
    const lowest = Math.min(...this.placed.map(({ quit2 }) => quit2));
    return quality === lowest && this.hasBetterThan(lowest);
  }

  private hasBetterThan(quality: number): boolean {
    return this.heroAry.some(({ zhen, quit2 }) => zhen === 0 && quit2 > quality);
  }
}

/** Says from when a slot is open. */
export function openText({ open: [turn, level] }: HeroPositionRow): string {
  return `${turn > 0 ? `${turn}转` : ''}${level > 0 ? `${level}级` : ''}开启`;
}
