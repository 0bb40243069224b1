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

export interface RecommendRow {
  type: number;
  type2: number;
  name: string;
  /** Skills, and how important each is. */
  skillid: (readonly [skill: number, weight: number])[];
  heroskillid: (readonly [skill: number, weight: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    recommend: Table<RecommendRow>;
  }
}

/** Rows of `CommonParams`. */
const ITEM_SLOTS = 51;
const SLOT_LOCKS = 92;
const FIRST_PLAN_PAGE = 125;

/** A lock is one number: the turn level ten thousand times, and the level. */
const splitLock = (lock: number) => ({ turn: Math.trunc(lock / 10_000), level: lock % 10_000 });

/** The own player's skills: learned ones, those in the plans, and the slots that hold them. */
export class SkillModel extends BaseClass {
  readonly records = new SkillRecords();
  readonly learned = new LearnedSkills(this.records);
  readonly plans = new SkillPlans(this.learned);
  readonly defauIndex = 11;
  readonly defauMagicIdx = 12;
  /** Keys of the five skill slots, and of the two items above them. */
  readonly quickAry1 = ['1', '2', '3', '4', '5'];
  readonly popQuickAry = ['A', 'S'];
  /** What lies on the slots of items until the player chooses. */
  popAry: readonly number[] = [];
  lockSkillAry: readonly number[] = [];
  lockStrAry: string[] = [];
  /** Positions, from 1, of slots that have been found open. */
  readonly openIdAry: number[] = [];
  readonly _openSkillTab = [false, false, false];
  /** The own player has its other form. */
  isMoShenState = false;
  /** Beasts whose bodies can be hidden. */
  readonly SKILL_MONSTER_ENTRY_SKULL = 4019;
  readonly SKILL_MONSTER_ENTRY_DOGZ = 4135;

  private readonly buffs = new OwnBuffs();
  private readonly redPoints = new SkillRedPoints(this.learned);
  private recommended: Map<number, RecommendRow[]> | undefined;

  init(): void {
    const { CommonParams } = ConfigData.ins();
    this.records.init();
    this.popAry = CommonParams[ITEM_SLOTS]?.Params ?? [];
    this.lockSkillAry = CommonParams[SLOT_LOCKS]?.Params ?? [];
    this.lockStrAry = this.lockSkillAry.slice(0, this.quickAry1.length).map((lock) => {
      const { turn, level } = splitLock(lock);
      if (turn > 0 && level > 0) return Lang.get('skill_Tips7', turn, level);
      if (turn > 0) return Lang.get('skill_Tips9', turn);
      return level > 0 ? Lang.get('skill_Tips10', level) : '';
    });
    this.learned.initZhuanCfg();
  }

  // Slots and pages

  /** Whether a slot of the bar, from 0, is still locked. */
  isOpenGrid(slot: number): boolean {
    if (this.openIdAry.includes(slot + 1)) return false;
    const lock = this.lockSkillAry[slot];
    if (lock === undefined) return true;
    const { turn, level } = splitLock(lock);
    const { info } = RoleModel.ins();
    if (info.zslevel < turn || info.level < level) return true;
    this.openIdAry.push(slot + 1);
    return false;
  }

  /** Whether an empty slot shows: the first one, while a learned skill has none. */
  theGridIsShow(slot: number): boolean {
    if (this.learned.hasSkillNum <= this.learned.hasQueSkillNum) return false;
    return this.plans.inUse.indexOf(0) === slot;
  }

  /** The first slot of the bar, from 0, that is open and empty; −1 for none. */
  getSkillKey(): number {
    return this.plans.inUse.findIndex((id, slot) => id === 0 && !this.isOpenGrid(slot));
  }

  /** What the player has at hand: the skills of the bar, and those on the other quick keys. */
  get atHand(): number[] {
    const others = QuickSlots.ins()
      .getAllQuick()
      .filter(({ index, data }) => index >= SKILLS && data === Held.skill);
    return [...this.plans.inUse, ...others.map(({ id }) => id)].filter((id) => id > 0);
  }

  /** Whether the skill is at hand, at whatever level. */
  hasUseSkillId(skill: number): boolean {
    return this.plans.holds(this.atHand, skill);
  }

  /** Until there are plans, the first one is what lies on the quick keys. */
  initQuickSkill(): void {
    if (this.plans.hasSkillSetData) return;
    this.plans.makeFirstPlan((index) => {
      const key = QuickSlots.ins().getQuickKeyByIndex(index);
      return key?.data === Held.skill && key.id > 0 ? key.id : 0;
    });
  }

  /** The plans follow what the player has learned. */
  renewPlans(): void {
    if (!this.learned.hasSkillData) return;
    this.plans.forgetOtherJob();
    this.initQuickSkill();
    this.plans.renew();
  }

  /** A skill that has just come into the plan in use is not ready. */
  changeSkillCd(id: number): void {
    const cd = this.records.getSkillNewById(id)?.cd ?? 0;
    Logger.log(id, cd);
    roleHooks.skillCooldown.run(id, cd);
  }

  /** Whether a plan's page, from 0, is open. */
  getIsOpenSkillTab(page: number): boolean {
    if (this._openSkillTab[page]) return true;
    const params = ConfigData.ins().CommonParams[FIRST_PLAN_PAGE + page]?.Params;
    const { zslevel, level } = RoleModel.ins().info;
    return (this._openSkillTab[page] = params !== undefined && zslevel >= params[0] && level >= params[1]);
  }

  /** Whether the player may turn to a plan's page, from 0; it is told what opens a closed one. */
  checkSkillTab(page: number): boolean {
    if (this.getIsOpenSkillTab(page)) return true;
    const [turn, level] = ConfigData.ins().CommonParams[FIRST_PLAN_PAGE + page]?.Params ?? [];
    if (turn !== undefined) notices.tip(Lang.get('skill_tishi', turn, level));
    return false;
  }

  /** Where on the bar the icon of a new skill flies. */
  getPosByKey(id: number): { x: number; y: number } | null {
    return skillSpots.QSKILL_POS[this.records.getSkillNewById(id)?.keyIndex ?? 1] ?? null;
  }

  /** Choices of skills that are recommended to the own job. */
  getJobkeyList(): readonly RecommendRow[] {
    if (!this.recommended) {
      this.recommended = new Map();
      for (const row of Object.values(ConfigData.ins().recommend)) {
        const rows = this.recommended.get(row.type);
        if (rows) rows.push(row);
        else this.recommended.set(row.type, [row]);
      }
    }
    const { job, job_blend: merged } = RoleModel.ins().info;
    return this.recommended.get(merged === 0 ? job : Number(`${job}${merged}`)) ?? [];
  }

  // Buffs

  upBuffList(id: number, left: number, on = true, value = 0, extra = 0): void {
    if (on) this.buffs.add(id, left, value, extra);
    else this.buffs.remove(id);
  }

  getBuffAry(): readonly OwnBuff[] {
    return this.buffs.buffAry;
  }

  /** The skill of the own player's other form. */
  getMoShenSkillId(): number {
    const { CiYou } = ConfigData.ins();
    const buff = this.getBuffAry().find(([id]) => CiYou[id]);
    return buff ? CiYou[buff[0]].skill : 0;
  }

  // Red points

  start(): boolean {
    return this.redPoints.start();
  }

  checkSkillRedStarted(): void {
    this.redPoints.checkStarted();
  }

  updataSkillRed(id: number): void {
    this.redPoints.update(id);
  }

  hasRed(id = -1): boolean {
    return this.redPoints.hasRed(id);
  }
}
