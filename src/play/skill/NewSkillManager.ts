import { BaseClass } from '../../core/BaseClass';
import { EnumPlayerAction, SkillGroupEnum, SkillLockType } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import type { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { LSkill } from '../../model/skill/LSkill';
import { SkillCooldowns } from '../../model/skill/SkillCooldowns';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { sharedPause } from '../../model/skill/sharedPause';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { AutoSkills } from './AutoSkills';
import { choosers, type SkillChooser } from './jobs/choosers';
import { aim, isSupportSkill } from './skillAim';

const { EXECUTE_ACTION_ATTACK_SKILL } = EnumPlayerAction;
const { WarriorCiSha, WarriorIceMoon, TaoistCallTiger, TaoistCallTherion, HeroMumboAngry } = SkillGroupEnum;

/** The warrior's plain attacks. The player switches between them, and the chosen one is repeated. */
const SWITCHED: readonly number[] = [WarriorCiSha, WarriorIceMoon];
/** Milliseconds for which a skill is remembered that was clicked before it was ready. */
const PRE_USE_MS = 1500;
/** Milliseconds before a failure is shown. */
const TIP_MS = 40;

/** A skill during which the own player can't do anything else. */
interface HoldingSkill {
  /** Ends the skill. The own player can act again, but does nothing yet. */
  reset(): void;
  /** Ends the skill, because a new map begins to load. */
  onMapLoading(): void;
}

/** Decides whether the own player can cast a skill now, and starts the cast. */
export class NewSkillManager extends BaseClass {
  readonly model = SkillModel.ins();
  /** The skill with which the player attacks again and again; 0 for none. */
  continueSkill = 0;
  /** The skill that holds the own player; null for none. Meanwhile he can't move or attack. */
  currSpeciaSkill: HoldingSkill | null = null;

  private readonly cooldowns = new SkillCooldowns();
  private readonly auto = new AutoSkills(this);
  private chooser: SkillChooser | null = null;
  /** The cast that waits until its skill is ready. */
  private preUsed: ExeActionInfo | null = null;
  /** The skill for which the player has to choose a place; 0 for none. */
  private waiting = 0;

  constructor() {
    super();
    TargetSelectManager.fighterClicked.add(({ logicPos }) => this.checkUseActSkill(logicPos));
    Observer.ins().register(SceneObjEvent.OWN_BEAST, this, this.setSkillMonster);
    // The server doesn't answer the casts of a dead player.
    Observer.ins().register(operationEvents.GET_REVIVE, this, () => this.cooldowns.stopWaiting());
  }

  /** Chooses the skills of the own player's job. */
  get jobMGR(): SkillChooser {
    return this.chooser ?? chooserOf(RoleModel.ins().info.job);
  }

  /**
   * A cast that waits until its skill is ready or the present cast ends; null for none. It is forgotten after a
   * while.
   */
  get preUseSkillInfo(): ExeActionInfo | null {
    return this.preUsed;
  }

  set preUseSkillInfo(record: ExeActionInfo | null) {
    if (record && this.preUsed !== record) this.preUsed?.recyle();
    this.preUsed = record;
    if (record) TimerManager.once(PRE_USE_MS, this, this.dropPreUsed);
    else TimerManager.clear(this, this.dropPreUsed);
  }

  /** The skill for which the player has to click a place on the ground; 0 for none. */
  get activeSkill(): number {
    return this.waiting;
  }

  set activeSkill(skill: number) {
    if (skill === this.waiting || this.isCanChangSwitchSkill(skill)) return;
    this.waiting = skill;
    Observer.ins().notify(SkillEvent.ACT_SKILL_CHANGE);
  }

  /** Lets skills be cast automatically from now on, because the own player can act on a new map. */
  start(): void {
    Observer.ins().register(SkillEvent.SKILL_DATA_SERVER, this, this.startCD);
    this.auto.start();
  }

  /** Forgets the casts that wait, and ends the present skill, because a map begins to load. */
  reset(): void {
    this.auto.reset();
    this.cooldowns.stopWaiting();
    this.preUseSkillInfo = null;
    this.continueSkill = 0;
    this.currSpeciaSkill?.onMapLoading();
    this.currSpeciaSkill = null;
    this.jobMGR.reset();
  }

  /** Chooses the skills of the own player's new job from now on, and forgets the casts that wait. */
  onChangeJob(job: number): void {
    this.jobMGR.reset();
    this.chooser = chooserOf(job);
    this.activeSkill = 0;
    this.continueSkill = 0;
    this.preUseSkillInfo = null;
    this.auto.reset();
    this.auto.start();
  }

  /** Casts a skill. `fromSlot` is 1 if the player has clicked its slot, and 0 if the game casts it. */
  useSkill(id: number, fromSlot = 0): void {
    const { jobMGR } = this;
    if (id < 1) return;
    const isClick = fromSlot > 0;
    // Only a click is replaced by the attack of a transformed player. A companion's healing is not.
    const attackOfForm = isClick ? this.getMorphologySkill() : 0;
    const skill = attackOfForm || id;
    const record = this.model.records.getSkill(skill);
    if (isClick && record?.cfgInfo.isContinue === 1) this.continueSkill = skill;
    if (jobMGR.handGeneralAttack(skill)) return;
    const hasTarget = !isClick || jobMGR.handDoSkill(skill);
    if (isClick) {
      const isWaiting = this.activeSkill === skill;
      const needsPlace = record?.isl === SkillLockType.Active;
      // A second click on the same skill cancels the choice of a place.
      this.activeSkill = needsPlace && !isWaiting ? skill : 0;
      if (isWaiting || needsPlace) return;
    }
    const mayCast = hasTarget && (isClick || !jobMGR.isWasted(skill)) && this.canUse(skill, isClick);
    if (!mayCast && this.activeSkill !== skill) return;
    // A support skill doesn't end an automatic fight.
    if (isClick && record && !isSupportSkill(record)) {
      lead.stop.run();
      lead.begun.run(false);
    }
    this.doSkill(skill);
  }

  /** Starts a cast without further checks. With `show` the player is told if it has no target. */
  doSkill(skill: number, show = true): void {
    const record = this.createAction(skill, show);
    if (!record) return;
    ActMyseflManager.ins().execute(record);
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL, [skill]);
  }

  /** Creates the action of a cast. Returns null if there is no target for the skill. */
  createAction(skill: number, show = true, aimByLock = true): ExeActionInfo | null {
    const record = this.model.records.getSkill(skill);
    if (!record) {
      Logger.error('NewSkillManager.createAction: 没有skillid');
      return null;
    }
    const found = aim(record, aimByLock);
    if (typeof found === 'string') {
      if (show) TimerManager.once(TIP_MS, this, this.tip, [found]);
      return null;
    }
    const { x, y } = found.cell;
    const scene = GConst.curSceneId;
    return ActMyseflManager.ins().createAction(EXECUTE_ACTION_ATTACK_SKILL, scene, x, y, found.id, skill);
  }

  /**
   * Casts the skill for which the player had to choose a place: on `cell`, or if it is null, near the pointer.
   * Returns false if there is no such skill.
   */
  checkUseActSkill(cell: Readonly<Cell> | null = null): boolean {
    const { activeSkill } = this;
    if (!activeSkill) return false;
    if (lead.isRunning) {
      this.preUseSkillInfo = this.createAction(activeSkill, true, false);
      return true;
    }
    const { x, y } = cell ?? freePlace(BaseSceneManager.assets.getMouseLogicPos());
    const scene = GConst.curSceneId;
    ActMyseflManager.ins().executeAction(EXECUTE_ACTION_ATTACK_SKILL, scene, x, y, 0, activeSkill);
    return true;
  }

  /** Whether a skill can be cast now. With `show` the player is told why not. */
  canUse(skill: number, show = false): boolean {
    const refusal = this.findRefusal(skill);
    if (refusal && show) notices.tip(refusal);
    return refusal === '';
  }

  /** Whether a skill is ready, or will be ready before the next cast. With `show` the player is told why not. */
  canPreUse(skill: number, show = false): boolean {
    const record = this.model.learned.hasSkill(skill) ? this.model.records.getSkill(skill) : undefined;
    if (!record) return false;
    let refusal = '';
    if (this.cooldowns.getTimeLeft(record) > sharedPause()) refusal = '技能时间还未冷却';
    else if (record.remainTime === 0 && lacksMp(record.getCostMp())) refusal = 'mp不足';
    if (refusal && show) notices.tip(refusal);
    return refusal === '';
  }

  /** Returns the waiting cast if its skill is ready now, otherwise null. */
  usePreSkill(): ExeActionInfo | null {
    const { preUseSkillInfo } = this;
    return preUseSkillInfo && this.canUse(preUseSkillInfo.skillId) ? preUseSkillInfo : null;
  }

  clearPreSkillBYId(skill: number): void {
    if (this.preUseSkillInfo?.skillId === skill) this.preUseSkillInfo = null;
  }

  clearContinueSkillBYId(skill: number): void {
    if (this.continueSkill === skill) this.continueSkill = 0;
  }

  /** The skill that every slot casts while the own player is transformed; 0 while he isn't. */
  getMorphologySkill(): number {
    return BaseSceneManager.myPlayer?.isMorphology()
      ? this.model.learned.getSkillIdByGroup(HeroMumboAngry)
      : 0;
  }

  /** Whether a skill is one of the warrior's plain attacks. */
  isCanChangSwitchSkill(skill: number): boolean {
    return !this.isSkillByGroupId(this.model.records.getSkillGroup(skill) ?? 0);
  }

  /** Whether a group contains no plain attacks of the warrior. Such skills are cast; plain attacks are repeated. */
  isSkillByGroupId(group: number): boolean {
    return !SWITCHED.includes(group);
  }

  /** Whether the player allows a group of skills in automatic fights. */
  skillIsSetingUse(group: number): boolean {
    return (SettingModel.ins().data.autoSKills?.[group] ?? 1) === 1;
  }

  /** The skill that an automatic fight casts next; 0 for none. */
  getAutoShowSkill(job = GConst.MYJOB): number {
    return chooserOf(job).getAutoShowSkill();
  }

  /** The plain attack of a job. */
  getGeneralSingleSkill(job = GConst.MYJOB): number {
    return chooserOf(job).getGeneralSingleAttackSkill();
  }

  /** A list with the skill of the next automatic attack. */
  getGeneralAttackInfo(): number[] {
    return this.jobMGR.getAutoAttackSkillInfo();
  }

  /** Handles the server's answer to a cast: starts the cooldown of its skill, if one is given. */
  startCD(skill = 0, milliseconds = 0): void {
    this.cooldowns.startCD(skill, milliseconds);
  }

  /** Milliseconds that are left of a cooldown; −1 if the skill never had one. */
  hasCdTime(skill: number): number {
    return this.cooldowns.cdDic.get(skill) ?? -1;
  }

  /** With `on`, a cast was sent: other skills wait for the server's answer. */
  isUseSkill(on: boolean): void {
    this.cooldowns.isUseSkill(on);
  }

  /** A cast of a skill was sent: the skill isn't ready before the server has answered. */
  waitForAnswer(skill: number): void {
    this.cooldowns.waitForAnswer(skill);
  }

  /**
   * The server has accepted (`code` is 0) or refused a cast. A refused skill is ready again. The effects of an accepted
   * cast follow in other messages.
   */
  checkAllowed(code: number, skill: number, _value: number): void {
    const record = this.model.records.getSkill(skill);
    if (code !== 0 && record) this.cooldowns.stopWaiting(record);
  }

  /** Runs when the cooldown of a skill has ended. An idle player may cast summoning skills again by himself. */
  skillCDOver(skill: number): void {
    const group = this.model.records.getSkillGroup(skill) ?? 0;
    if (group === TaoistCallTiger || group === TaoistCallTherion) this.auto.addActionToList(group);
    Observer.ins().notify(SkillEvent.SKILL_CD_OVER, [skill]);
  }

  /** Runs when the pause between two casts has ended. An idle player may cast his automatic skills now. */
  publicCDOver(): void {
    this.auto.checkAutoSKillUse();
    Observer.ins().notify(SkillEvent.PUBLIC_CD_OVER);
  }

  /** Groups of the skills that an idle player casts by himself. */
  getAutoSkills(): number[] {
    return this.auto.getAutoSkills();
  }

  /** One of the own beasts has come (`entry` is its kind) or gone (0). */
  setSkillMonster(id: number, entry: number): void {
    this.jobMGR.setSkillMonster(id, entry);
  }

  /**
   * Returns the reason why a skill can't be cast now; empty if it can. If a cooldown is the reason, its end will be
   * announced.
   */
  private findRefusal(id: number): string {
    const { model } = this;
    const skill = model.learned.hasSkill(id) ? model.records.getSkill(id) : undefined;
    if (!skill) return '暂未学习该技能';
    const { groupId, cfgInfo } = skill;
    const needsNoSlot = cfgInfo.generalAttack || model.records.isHeroSkill(id) || groupId === HeroMumboAngry;
    if (!needsNoSlot && !model.plans.theSkillCanUse(id)) return '技能未放置快捷栏';
    const pause = this.cooldowns.getPause();
    if (pause > 0) {
      TimerManager.once(pause, this, this.publicCDOver);
      return '技能释放太频繁，请稍后';
    }
    const timeLeft = this.cooldowns.getTimeLeft(skill);
    if (timeLeft > 0) {
      skill.startUseSkillCd(timeLeft);
      return '技能时间还未冷却';
    }
    if (lacksMp(skill.getCostMp())) return 'mp不足';
    const { myPlayer } = BaseSceneManager;
    if (myPlayer.nothingDo()) return '不可攻击状态';
    if (myPlayer.isGuide()) return '技能引导状态下不能释放技能';
    if (myPlayer.isMabi() && !skill.useInMabi) return '不可攻击状态';
    const isSilenced = myPlayer.isSilence() && !skill.useInSilence && !cfgInfo.generalAttack;
    return isSilenced ? '沉默状态下不能释放技能' : '';
  }

  private dropPreUsed(): void {
    this.preUseSkillInfo = null;
  }

  private tip(text: string): void {
    notices.tip(text);
  }
}

/** Returns the object that chooses the skills of a job. */
function chooserOf(job: number): SkillChooser {
  const choose = choosers[job] ?? choosers[0];
  if (!choose) throw new Error('nobody chooses skills');
  return choose();
}

LSkill.ready.add((skill) => NewSkillManager.ins().skillCDOver(skill));

const lacksMp = (cost: number): boolean => cost > RoleModel.ins().info.mp;

/** Returns a cell, or if it is blocked, the next cell toward it. */
function freePlace(cell: Readonly<Cell>): Readonly<Cell> {
  if (!ZelAstar.isBlock(cell)) return cell;
  return ZelMapUtil.getAttackPos(BaseSceneManager.myPlayer.logicPos, cell)?.p ?? cell;
}
