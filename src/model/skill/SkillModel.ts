import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { RoleModel } from '../role/RoleModel';
import { roleHooks } from '../role/roleHooks';
import { LearnedSkills } from './LearnedSkills';
import { Held } from './LQuickKey';
import { type OwnBuff, OwnBuffs } from './OwnBuffs';
import { QuickSlots } from './QuickSlots';
import { SKILLS, SkillPlans } from './SkillPlans';
import { SkillRecords } from './SkillRecords';
import { SkillRedPoints } from './SkillRedPoints';
import { skillSpots } from './skillSpots';

/** A recommended choice of skills for a job. */
export interface RecommendRow {
  /** The job's number, followed by that of the merged job if there is one. */
  type: number;
  type2: number;
  name: string;
  /** The recommended skills, and how important each one is. */
  skillid: (readonly [skill: number, weight: number])[];
  heroskillid: (readonly [skill: number, weight: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    recommend: Table<RecommendRow>;
  }
}

/** Row of `CommonParams` with the default items of the quick keys. */
const ITEM_SLOTS = 51;
/** Row of `CommonParams` with the levels from which the slots of the skill bar are open. */
const SLOT_LOCKS = 92;
/**
 * Row of `CommonParams` with the levels from which the first skill plan is open. The rows after it are for the others.
 */
const FIRST_PLAN_PAGE = 125;

/** Splits a number from the tables: 10,000 × reincarnation level + level. */
const splitLock = (lock: number) => ({ reincarnation: Math.trunc(lock / 10_000), level: lock % 10_000 });

/** Says from which levels a slot of the skill bar is open; empty if it is always open. */
function lockText(lock: number): string {
  const { reincarnation, level } = splitLock(lock);
  if (reincarnation > 0 && level > 0) return Lang.get('skill_Tips7', reincarnation, level);
  if (reincarnation > 0) return Lang.get('skill_Tips9', reincarnation);
  return level > 0 ? Lang.get('skill_Tips10', level) : '';
}

/** The player's skills: those that he has learned, his skill plans, the slots of the skill bar, and his buffs. */
export class SkillModel extends BaseClass {
  /** All skills of the game. */
  readonly records = new SkillRecords();
  /** The skills that the player has learned. */
  readonly learned = new LearnedSkills(this.records);
  readonly plans = new SkillPlans(this.learned);
  /** Index of the quick key with the default attack. */
  readonly defauIndex = 11;
  /** Labels of the quick keys for the five slots of the skill bar. */
  readonly quickAry1 = ['1', '2', '3', '4', '5'];
  /** Labels of the quick keys for the two items above the skill bar. */
  readonly popQuickAry = ['A', 'S'];
  /** Ids of the default items on quick keys. */
  popAry: readonly number[] = [];
  /** Levels from which the slots of the skill bar are open, as numbers for `splitLock`. */
  lockSkillAry: readonly number[] = [];
  /** For each slot of the skill bar a text with the levels from which it is open. */
  lockStrAry: string[] = [];
  /** Numbers, from 1, of the slots that `isOpenGrid` has found open. They stay open. */
  readonly openIdAry: number[] = [];
  /** Whether each of the three skill plans is known to be open. */
  readonly _openSkillTab = [false, false, false];
  /** Whether the player is in his demon form, a temporary transformation. */
  isMoShenState = false;

  private readonly buffs = new OwnBuffs();
  private readonly redPoints = new SkillRedPoints(this.learned);
  private recommended: Map<number, RecommendRow[]> | undefined;

  /** Reads the tables. */
  init(): void {
    const { CommonParams } = ConfigData.ins();
    this.records.init();
    this.popAry = CommonParams[ITEM_SLOTS]?.Params ?? [];
    this.lockSkillAry = CommonParams[SLOT_LOCKS]?.Params ?? [];
    this.lockStrAry = this.lockSkillAry.slice(0, this.quickAry1.length).map(lockText);
    this.learned.initZhuanCfg();
  }

  // Slots of the skill bar, and skill plans

  /** Whether a slot of the skill bar, from 0, is still locked: true means that the player can't use it. */
  isOpenGrid(slot: number): boolean {
    if (this.openIdAry.includes(slot + 1)) return false;
    const lock = this.lockSkillAry[slot];
    if (lock === undefined) return true;
    const { reincarnation, level } = splitLock(lock);
    const { info } = RoleModel.ins();
    if (info.zslevel < reincarnation || info.level < level) return true;
    this.openIdAry.push(slot + 1);
    return false;
  }

  /**
   * Whether a slot of the skill bar is highlighted. This is the first empty slot, if the player has a learned skill
   * that isn't on the skill bar.
   */
  theGridIsShow(slot: number): boolean {
    if (this.learned.hasSkillNum <= this.learned.hasQueSkillNum) return false;
    return this.plans.inUse.indexOf(0) === slot;
  }

  /** The first slot of the skill bar, from 0, that is open and empty; −1 if there is none. */
  getSkillKey(): number {
    return this.plans.inUse.findIndex((id, slot) => id === 0 && !this.isOpenGrid(slot));
  }

  /** Ids of the skills that the player can use now: on the skill bar and on other quick keys. */
  get atHand(): number[] {
    const others = QuickSlots.ins()
      .getAllQuick()
      .filter(({ index, data }) => index >= SKILLS && data === Held.skill);
    return [...this.plans.inUse, ...others.map(({ id }) => id)].filter((id) => id > 0);
  }

  /** Whether the player can use a skill now, at any level. */
  hasUseSkillId(skill: number): boolean {
    return this.plans.holds(this.atHand, skill);
  }

  /** Fills the first skill plan with the skills on the quick keys, as long as no plans are stored. */
  initQuickSkill(): void {
    if (this.plans.hasSkillSetData) return;
    this.plans.makeFirstPlan((index) => {
      const key = QuickSlots.ins().getQuickKeyByIndex(index);
      return key?.data === Held.skill && key.id > 0 ? key.id : 0;
    });
  }

  /** Updates the skill plans after the player's skills have changed. */
  renewPlans(): void {
    if (!this.learned.hasSkillData) return;
    this.plans.forgetOtherJob();
    this.initQuickSkill();
    this.plans.renew();
  }

  /** Starts the full cooldown of a skill that was just put into the present skill plan. */
  changeSkillCd(id: number): void {
    const cd = this.records.getSkillNewById(id)?.cd ?? 0;
    Logger.log(id, cd);
    roleHooks.skillCooldown.run(id, cd);
  }

  /** Whether a skill plan, from 0, is open. A plan that was open once stays open. */
  getIsOpenSkillTab(page: number): boolean {
    if (this._openSkillTab[page]) return true;
    const params = ConfigData.ins().CommonParams[FIRST_PLAN_PAGE + page]?.Params;
    const { zslevel, level } = RoleModel.ins().info;
    const isOpen = params !== undefined && zslevel >= params[0] && level >= params[1];
    this._openSkillTab[page] = isOpen;
    return isOpen;
  }

  /** Whether a skill plan, from 0, is open. If it isn't, tells the player which levels he needs. */
  checkSkillTab(page: number): boolean {
    if (this.getIsOpenSkillTab(page)) return true;
    const [reincarnation, level] = ConfigData.ins().CommonParams[FIRST_PLAN_PAGE + page]?.Params ?? [];
    if (reincarnation !== undefined) notices.tip(Lang.get('skill_tishi', reincarnation, level));
    return false;
  }

  /** The place on the skill bar to which the icon of a new skill flies. */
  getPosByKey(id: number): { x: number; y: number } | null {
    return skillSpots.QSKILL_POS[this.records.getSkillNewById(id)?.keyIndex ?? 1] ?? null;
  }

  /** The recommended choices of skills for the player's job. */
  getJobkeyList(): readonly RecommendRow[] {
    this.recommended ??= groupByJob(Object.values(ConfigData.ins().recommend));
    const { job, job_blend: merged } = RoleModel.ins().info;
    return this.recommended.get(merged === 0 ? job : Number(`${job}${merged}`)) ?? [];
  }

  // Buffs of the player

  /** Adds or changes a buff; with `on` false, removes it. `left` is its time in milliseconds. */
  upBuffList(id: number, left: number, on = true, value = 0, extra = 0): void {
    if (on) this.buffs.add(id, left, value, extra);
    else this.buffs.remove(id);
  }

  getBuffAry(): readonly OwnBuff[] {
    return this.buffs.buffAry;
  }

  /** The skill of the player's demon form; 0 while he doesn't have that form. */
  getMoShenSkillId(): number {
    const { CiYou } = ConfigData.ins();
    const buff = this.getBuffAry().find(([id]) => CiYou[id]);
    return buff ? CiYou[buff[0]].skill : 0;
  }

  // Red dots of skills

  /** Starts to show red dots for skills. Returns false if that has happened before. */
  start(): boolean {
    return this.redPoints.start();
  }

  /** Adds red dots for the skills of the player's job. */
  checkSkillRedStarted(): void {
    this.redPoints.checkStarted();
  }

  /** Updates the red dot of a skill. */
  updataSkillRed(id: number): void {
    this.redPoints.update(id);
  }

  /** Whether the player can learn the next level of a skill. Without an id: of any skill. */
  hasRed(id = -1): boolean {
    return this.redPoints.hasRed(id);
  }
}

/** Groups recommended choices by their `type`. */
function groupByJob(rows: readonly RecommendRow[]): Map<number, RecommendRow[]> {
  const groups = new Map<number, RecommendRow[]>();
  for (const row of rows) {
    const group = groups.get(row.type);
    if (group) group.push(row);
    else groups.set(row.type, [row]);
  }
  return groups;
}
