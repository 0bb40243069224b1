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
import {
  cardRow,
  type HeroLevelRow,
  type HeroPositionRow,
  type ItemCost,
  isMainSlot,
  starRow,
} from './heroTables';

/** Sums of attributes, by the names of the attributes' columns in the tables. */
interface AttributeSums {
  /** Whether any companion adds to the sums. */
  has: boolean;
  [column: string]: number | boolean;
}

interface FormationSums extends AttributeSums {
  /** Damage that the fighting companions add to each attack. */
  hurtValue: number;
  /** Sum of the fighting companions' growth, in ten-thousandths. */
  grow: number;
}

/** Rows of `CommonParams` with the materials that give experience. The one with the most experience comes last. */
const MATERIALS = [69, 68, 67];
/** Slots of the formation whose companions fight. */
const FIGHTING = [1, 2, 3];
/** The number that stands for 100 % in the tables. */
const WHOLE = 10_000;
/** Number of modes between which the player can switch the companions' behaviour. */
const MODES = 3;

const sum = (numbers: readonly number[]): number => numbers.reduce((total, number) => total + number, 0);

/** Whether the bag holds all these items. Returns false for an empty list, which means that there is no next star. */
const hasAll = (cost: readonly ItemCost[] | undefined): boolean =>
  Boolean(cost?.length && firstMissing(cost) === undefined);

/** Adds all numbers of a table's row to the sums. `share` calculates which part of a number counts. */
function addNumbers(sums: AttributeSums, row: object, share: (value: number) => number): void {
  for (const [column, value] of Object.entries(row)) {
    if (typeof value === 'number') sums[column] = Number(sums[column] ?? 0) + Math.floor(share(value));
  }
}

/** The player's companions: their attributes, levels, skills and formation, and the red dots about them. */
export class HeroModel extends HeroRecords {
  /** Quick keys for the skills of the companions in slots 1 to 3. */
  readonly heroSkillPos = HERO_KEYS;
  /** Quick keys for the skills of the companions in slots 3 to 1. */
  readonly heroSkillPos2 = [15, 14, 13];
  /** The materials that give companions experience: the id of each item, and the experience that one of it gives. */
  matersAry: readonly ItemCost[] = [];
  /** `hurtValue` at the last call of `noteHurt`. */
  private notedHurt = 0;
  /** Id of the companion that was put into the formation last. It appears there with an effect. */
  zhenEffHeroId = 0;
  /** Number of the page that the companions' window showed last, from 1. */
  tabIdx = 0;
  /** Whether a guide is running in the window. */
  hasGuide = false;
  /** Message that says which level the player needs before the companions can level up. */
  lvStr = '';
  /** Whether `noteHurt` has found any added damage since the login. */
  private isfirst = false;
  /** Slots that the player's levels have opened. */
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

  /** The mode that follows the present one when the player presses the mode button. */
  getNextHeroState(): number {
    return (this.heroState + 1) % MODES;
  }

  /** Sums of the attributes that the companions in the formation give the player. */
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

  /** Damage that the companions add to each attack. */
  get hurtValue(): number {
    return this.getZhengAttvo().hurtValue;
  }

  /**
   * Remembers `hurtValue`. Returns how much it has grown since the last call; 0 for the first value after the login.
   */
  noteHurt(): number {
    const { has, hurtValue } = this.getZhengAttvo();
    const gain = hurtValue - this.notedHurt;
    this.notedHurt = hurtValue;
    if (!has || gain === 0) return 0;
    const isFirstValue = !this.isfirst;
    this.isfirst = true;
    return isFirstValue ? 0 : Math.max(gain, 0);
  }

  /** Sums of the attributes that the activated cards give the player. */
  getTujianAttVo(): AttributeSums {
    const sums: AttributeSums = { has: false };
    for (const { id, cardStar } of this.heroAry) {
      if (cardStar < 0) continue;
      sums.has = true;
      addNumbers(sums, cardRow(id, cardStar) ?? {}, Number);
    }
    return sums;
  }

  /** Power of the companions in the formation. */
  getZhengFight(): number {
    return sum(this.placed.map(({ zhanli }) => zhanli));
  }

  /** Power of all companions. */
  getTotalFight(): number {
    return sum(this.heroAry.map(({ zhanli }) => zhanli));
  }

  /** Number of companions in the formation. */
  hasZhenHero(): number {
    return this.placed.length;
  }

  /** Whether any companion is outside the formation. */
  hasNoInZheng(): boolean {
    return this.placed.length < this.heroAry.length;
  }

  getMaxLevel(): number {
    return Math.max(0, ...this.heroAry.map(({ level }) => level));
  }

  /** Experience that companions need from the first level to `level`. */
  getHeroExpByLv(level: number): number {
    const rows = Object.values(ConfigData.ins().HeroLevel).filter((row) => row.level < level);
    return sum(rows.map(({ exp }) => exp));
  }

  /** Experience that all materials in the bag would give the companions. */
  getBagHeroExp(): number {
    return sum(this.matersAry.map(([item, exp]) => BagModel.ins().getItemCount(item) * exp));
  }

  /**
   * How many of a material the player can use at once: all that he has, or as many as bring the companions to the
   * highest level that his own level allows. At least 1 if they can level up; 0 if they can't.
   */
  getUpUseNum(_heroId: number, itemId: number, itemExp: number, curExp: number, level: number): number {
    if (!this.getAllowedLevelRow(level)) return 0;
    const available = BagModel.ins().getItemCount(itemId) * itemExp;
    let needed = -curExp;
    for (let next = level; needed < available; next++) {
      const row = this.getAllowedLevelRow(next);
      if (!row) break;
      needed += row.exp;
    }
    return Math.max(Math.ceil(Math.min(needed, available) / itemExp), 1);
  }

  /** The row of a level; `undefined` if the player's own level is too low for companions to go beyond that level. */
  private getAllowedLevelRow(level: number): HeroLevelRow | undefined {
    const row = this.getHeroLevelCfg(level);
    return row && row.heroLevel <= RoleModel.ins().info.level ? row : undefined;
  }

  /** The materials that are worth this much experience. A rest that is less than the smallest material is lost. */
  getReturnExpAry(exp: number): ItemCost[] {
    const materials: ItemCost[] = [];
    let rest = exp;
    for (const [item, itemExp] of [...this.matersAry].reverse()) {
      const count = Math.floor(rest / itemExp);
      rest -= count * itemExp;
      if (count > 0) materials.push([item, count]);
    }
    return materials;
  }

  /** Whether the player's level is high enough for the companions to level up. Also sets `lvStr`. */
  isHeroCanLv(): boolean {
    const row = this.getHeroLevelCfg(this.heroLv);
    if (!row) return false;
    this.lvStr = Lang.get('hero_tips8', row.heroLevel);
    return row.heroLevel <= RoleModel.ins().info.level;
  }

  /** Whether any companion fights. */
  hasZhen(): boolean {
    return this.heroAry.some(({ zhen }) => FIGHTING.includes(zhen));
  }

  /** Slots whose companions have a skill, from the last to the first. */
  getZhenNum(): number[] {
    return this.heroAry
      .filter(({ zhen, skillId }) => FIGHTING.includes(zhen) && skillId > 0)
      .map(({ zhen }) => zhen)
      .sort((a, b) => b - a);
  }

  /** Skills of the fighting companions. A skill is left out until the server allows the player to cast it. */
  get skillIds(): number[] {
    const { heroList } = SkillModel.ins().learned;
    const skills: number[] = [];
    for (const slot of FIGHTING) {
      const hero = this.getZhengInfo(slot);
      const skill = hero ? starRow(hero.id, hero.star)?.skill : undefined;
      if (skill && heroList.has(skill)) skills.push(skill);
    }
    return skills;
  }

  /** The quick key of the first open slot that has no skill yet; −1 if there is none. */
  getHeroGridIdx(): number {
    const keys = QuickSlots.ins();
    const isFree = (key: number, i: number) => this.getIsOpenZhen(i + 1) && keys.getSkillByIndex(key) <= 0;
    return this.heroSkillPos.find(isFree) ?? -1;
  }

  /** Says from which levels a slot is open; "_" once the player has reached them. Returns null for an unknown slot. */
  getZhenOpenStr(slot: number): string | null {
    const row = this.getZhenCfg(slot);
    if (!row) return null;
    if (this.isReached(row)) this.zhenOpen.add(slot);
    return this.zhenOpen.has(slot) ? '_' : openText(row);
  }

  /** Whether the player has reached the levels from which a slot is open. */
  isReached({ open: [reincarnation, least] }: HeroPositionRow): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    return zslevel >= reincarnation && level >= least;
  }

  /** Whether the player can raise the companions' level or improve the formation. */
  hasLevelRed(): boolean {
    return this.hasHeroLevelRed() || this.hasHeroZhenRed();
  }

  /** Whether the player can raise the star of a companion or of a card. */
  hasStarRed(): boolean {
    return this.hasHeroStarRed() || this.hasHeroTuJianRed();
  }

  /** Whether the materials in the bag are enough for the next level. */
  hasHeroLevelRed(): boolean {
    if (this.heroAry.length === 0 || !this.isHeroCanLv()) return false;
    const needed = (this.getHeroLevelCfg(this.heroLv)?.exp ?? 0) - this.heroExp;
    return needed > 0 && this.getBagHeroExp() >= needed;
  }

  /** Whether the player can raise the star of any companion. */
  hasHeroStarRed(): boolean {
    return this.heroAry.some(({ id, star }) => hasAll(starRow(id, star)?.cost));
  }

  /** Whether the player can raise the star of this companion. */
  hasRedByHeroId(id: number): boolean {
    const hero = this.getHeroSInfo(id);
    return hero !== null && hasAll(starRow(id, hero.star)?.cost);
  }

  /** Whether the player can raise the star of any companion of a group. */
  hasTypeQueRed(group: number): boolean {
    return this.heroAry.some(({ id, quit2 }) => quit2 === group && this.hasRedByHeroId(id));
  }

  /** Always false: cards have no red dot. */
  hasHeroTuJianRed(): boolean {
    return false;
  }

  /** 1 for a card that can be activated, 2 for a card whose star can be raised, 0 for any other. */
  getHeroCardActType(id: number): number {
    const hero = this.getHeroSInfo(id);
    if (hero?.cardStar === -1) return 1;
    return hero && hero.cardStar < hero.star ? 2 : 0;
  }

  /** Whether the player can fill an empty slot, or put a better companion into the formation. */
  hasHeroZhenRed(): boolean {
    const hasRoom = this.openSlots.some((slot) => !this.getZhengInfo(slot));
    return (hasRoom && this.hasNoInZheng()) || this.hasZhenPao();
  }

  /** Whether a companion outside the formation is better than the worst one in it. */
  hasZhenPao(): boolean {
    const lowest = Math.min(...this.placed.map(({ quit2 }) => quit2));
    return this.hasBetterThan(Number.isFinite(lowest) ? lowest : 0);
  }

  /** Whether the player should put another companion into this slot: it is empty, or holds the worst companion. */
  hasZhenPaoByIdx(slot: number): boolean {
    if (!this.hasNoInZheng()) return false;
    const emptySlots = this.openSlots.filter((openSlot) => !this.getZhengInfo(openSlot));
    if (emptySlots.length > 0) return emptySlots.includes(slot);
    const quality = this.getZhengInfo(slot)?.quit2;
    const lowest = Math.min(...this.placed.map(({ quit2 }) => quit2));
    return quality === lowest && this.hasBetterThan(lowest);
  }

  /** Whether a companion of a higher quality is outside the formation. */
  private hasBetterThan(quality: number): boolean {
    return this.heroAry.some(({ zhen, quit2 }) => zhen === 0 && quit2 > quality);
  }
}

/** Says from which levels a slot is open, for example "1转60级开启". */
export function openText({ open: [reincarnation, level] }: HeroPositionRow): string {
  const reincarnationText = reincarnation > 0 ? `${reincarnation}转` : '';
  const levelText = level > 0 ? `${level}级` : '';
  return `${reincarnationText}${levelText}开启`;
}
