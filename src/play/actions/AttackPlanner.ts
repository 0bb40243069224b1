import { EnumPlayerAction, JobEnum, MoveType, SkillGroupEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { type Direction, StateInputType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import type { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { isHarmless } from '../../model/skill/LSkill';
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import type { PlayerMyself } from '../../world/PlayerMyself';
import { checkSafeArea, explainPkMode, isProtected } from '../battle/attackRules';
import { BattleService } from '../battle/BattleService';
import { NewSkillManager } from '../skill/NewSkillManager';
import { isSupportSkill } from '../skill/skillAim';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ActMyseflManager } from './ActMyseflManager';
import { controllers } from './controllers';
import type { GoalPlanner } from './GoalPlanner';
import type { Runner } from './Runner';

const { EXECUTE_ACTION_ATTACK_SKILL } = EnumPlayerAction;
/** Distance in cells from which a warrior attacks, unless a skill gives him another one. */
const WARRIOR_REACH = 2;
/** A way around an obstacle ends at most this many cells from the target, even if the skill reaches farther. */
const WAY_REACH = 2;
/** A skill with at least this range reaches every target on the map. */
const ENDLESS_RANGE = 100;
/** Milliseconds before an idle player casts a skill by himself. */
const AUTO_SKILL_MS = 50;

/** The part of `ActExecuter` that this class needs besides `Runner`. */
interface AttackRunner extends Runner {
  readonly planner: GoalPlanner;
  isMoving(): boolean;
  isAttackAction(): boolean;
  /** Delays an action until the present step or attack ends. Returns false when it can start at once. */
  isToCacheAttack(record: ExeActionInfo): boolean;
  /** Returns the next step toward a cell, or null if the player can't get nearer. */
  getAMoveInfoToPoint(x: number, y: number, pixelX: number, pixelY: number): ExeActionInfo | null;
  /** Stops the player. Unless `force` is set, a fighting player keeps his fighting pose. */
  resetIdel(force?: boolean): void;
  execute(record: ExeActionInfo): void;
}

/**
 * Decides how the own player attacks: from which cell, with which skill, and whether he attacks again.
 *
 * Support skills heal, shield or summon. The player casts them without giving up his goal.
 */
export class AttackPlanner {
  /** Distance in cells from which a warrior attacks. */
  warriAttDis = WARRIOR_REACH;

  constructor(private readonly executer: AttackRunner) {}

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  private get skills(): NewSkillManager {
    return NewSkillManager.ins();
  }

  private get lock(): SceneFightAvatar | null {
    return TargetSelectManager.ins().getLockObj();
  }

  private get isAuto(): boolean {
    return lead.type !== null;
  }

  init(): void {
    this.warriAttDis =
      SkillModel.ins().learned.getSkillByGroup(SkillGroupEnum.WarriorCiSha)?.sr ?? WARRIOR_REACH;
  }

  /**
   * Checks an attack that has become the goal, and tells the player why it isn't possible. A cast starts at once.
   * Returns true if the way to an ordinary attack must still be planned.
   */
  prepare(goal: ExeActionInfo): boolean {
    if (checkSafeArea(goal.skillId, this.lock, this.isAuto)) {
      // A player who is moving finishes his step first.
      if (this.executer.isMoving()) this.executer.clearQueueAndTarget();
      else this.stopAttack();
      return false;
    }
    this.explainRefusal(goal);
    if (this.executer.isToCacheAttack(goal)) return false;
    if (goal.action !== EXECUTE_ACTION_ATTACK_SKILL) return true;
    this.excuteMagicattck(goal);
    return false;
  }

  /**
   * Tells the player why his automatic fight doesn't attack the target that he has clicked. The fight itself never
   * chooses a target that the attack mode protects.
   */
  private explainRefusal({ skillId, targetId }: ExeActionInfo): void {
    const target = BaseSceneManager.assets.getAvatarFight(targetId);
    if (this.isAuto && skillId === 0 && target && isProtected(target)) explainPkMode();
  }

  /**
   * Adds the next step toward the target. Returns false if nothing is left to do, because the attack has become a
   * cast or has failed.
   */
  plan(goal: ExeActionInfo): boolean {
    const { me, executer, lock, skills } = this;
    if (!lock) {
      this.stopAttack();
      return false;
    }
    const cell = lock.logicPos;
    goal.targetId = lock.id;
    goal.tx = cell.x;
    goal.ty = cell.y;
    const distance = ZelMapUtil.getDistance(me.logicPos, cell);
    // A player who stands on the target's cell steps aside first.
    const beside = distance === 0 ? ZelMapUtil.getAround(cell, 1, Math.max(me.getDir(), 0)) : null;
    if (distance === 0 && !beside) {
      this.explainFailure('err_attackDis');
      executer.clearQueueAndTarget();
      return false;
    }
    if (this.chooseCast(goal)) {
      goal.action = EXECUTE_ACTION_ATTACK_SKILL;
      this.excuteMagicattck(goal);
      return false;
    }
    if (beside) {
      executer.agenda.addStep(beside.x, beside.y, MoveType.Walk);
      return true;
    }
    if (distance > this.warriAttDis) return this.planStepToward(lock);
    if (!goal.skillId && !this.isAuto) goal.skillId = skills.continueSkill;
    goal.skillId ||= skills.getGeneralSingleSkill();
    if (SkillModel.ins().records.getSkill(goal.skillId)) return true;
    this.stopAttack();
    return false;
  }

  /** Adds a step toward a distant target. Returns false if the player steers himself or can't get nearer. */
  private planStepToward(target: SceneFightAvatar): boolean {
    const { executer } = this;
    if (controllers.manual.isSteering) {
      this.explainFailure('err_outrect');
      executer.clearQueueAndTarget();
      return false;
    }
    const { logicPos } = target;
    const step = executer.getAMoveInfoToPoint(logicPos.x, logicPos.y, target.x, target.y);
    if (step) executer.agenda.putFirst(step);
    else executer.clearQueueAndTarget();
    return step !== null;
  }

  /**
   * Whether the target of a plain attack is still out of reach: one step wasn't enough, or the target has moved away.
   */
  isTooFar({ action }: ExeActionInfo): boolean {
    const { lock, me } = this;
    if (action === EXECUTE_ACTION_ATTACK_SKILL || !lock) return false;
    return ZelMapUtil.getDistance(me.logicPos, lock.logicPos) > this.warriAttDis;
  }

  /** The player is near enough: sends the attack or the cast. */
  perform(goal: ExeActionInfo): void {
    const { skills } = this;
    if (goal.action === EXECUTE_ACTION_ATTACK_SKILL) {
      this.preSkillSendHand(goal);
    } else if (!this.isAuto) {
      this.sendAttack(goal.skillId || skills.continueSkill || skills.getGeneralSingleSkill());
    } else if (!ActMyseflManager.ins().isExecute() && this.me.canMove()) {
      const [skill = 0] = skills.getGeneralAttackInfo();
      if (isSwitchSkill(skill)) this.sendAttack(skill);
      else this.castQuietly(skill);
    }
  }

  /** Chooses the skill of a cast, and adds the steps to a cell from which it reaches the target. */
  excuteMagicattck(goal: ExeActionInfo): void {
    const { me, executer, skills } = this;
    goal.skillId ||= this.chooseSkill();
    if (this.castSupport(goal.skillId)) {
      // The attack on the target follows.
      goal.skillId = 0;
      lead.continuAttack = true;
      return;
    }
    const sr = SkillModel.ins().records.getSkill(goal.skillId)?.sr ?? 0;
    const cell = this.updateAim(goal);
    if (sr > 0 && sr < ENDLESS_RANGE && ZelMapUtil.getDistance(me.logicPos, cell) > sr) {
      if (controllers.manual.isSteering) {
        this.explainFailure('err_outrect');
        skills.clearPreSkillBYId(goal.skillId);
        executer.clearQueueAndTarget();
        executer.onActionDone();
        return;
      }
      this.getToDistancePoints(sr, ZelMapUtil.getDirByPoint(me.logicPos, cell), me.logicPos, cell);
      const isStuck = executer.agenda.length === 0 && cell.x !== 0 && cell.y !== 0;
      if (isStuck && !executer.planner.autoFindPaths(Math.min(sr, WAY_REACH), cell, false))
        executer.clearQueueAndTarget();
    }
    if (!goal.isEmpty) executer.agenda.addGoal();
    executer.doAction();
  }

  /** The skill of a cast for which the player hasn't chosen one. */
  private chooseSkill(): number {
    const { skills, isAuto } = this;
    const automatic = isAuto ? skills.getAutoShowSkill() : 0;
    return (
      automatic || skills.usePreSkill()?.skillId || skills.continueSkill || skills.getGeneralSingleSkill()
    );
  }

  /** Casts the skill of a record if it is ready and its target is near enough. Otherwise the player stops. */
  preSkillSendHand(record: ExeActionInfo): void {
    const { me, skills } = this;
    if (record.skillId <= 0 || !skills.canUse(record.skillId)) {
      record.skillId = 0;
      this.sendSkill(record);
      return;
    }
    const known = SkillModel.ins().records.getSkill(record.skillId);
    if (!known) return;
    // The player may have chosen another target when he clicked the skill.
    const chosen = skills.preUseSkillInfo;
    if (chosen?.skillId === record.skillId && hasLivingTarget(chosen)) {
      record.targetId = chosen.targetId;
      record.tx = chosen.tx;
      record.ty = chosen.ty;
    }
    const cell = this.updateAim(record);
    const isNearEnough = known.sr === 0 || ZelMapUtil.getDistance(me.logicPos, cell) <= known.sr;
    if (isNearEnough) this.sendSkill(record);
    else if (this.isAuto && cell.x !== 0 && cell.y !== 0) this.walkAndCast(record);
    else this.giveUpCast(record);
  }

  /** The target is too far away for the skill of a record. */
  private giveUpCast(record: ExeActionInfo): void {
    const { executer, skills } = this;
    this.explainFailure('err_outrect');
    if (skills.preUseSkillInfo?.skillId === record.skillId) {
      skills.clearPreSkillBYId(record.skillId);
      executer.onActionDone();
      return;
    }
    executer.clearQueueAndTarget();
    record.skillId = 0;
    this.sendSkill(record);
  }

  /**
   * Casts a support skill, now or when the present step or attack ends. The player keeps his goal. Returns false for
   * other skills, and for a friend who is out of reach.
   */
  takeSupportCast(record: ExeActionInfo): boolean {
    if (!this.isSupportCast(record)) return false;
    this.skills.preUseSkillInfo = record;
    this.castWaitingSupport();
    return true;
  }

  /** Casts the support skill that waits. Returns false if none waits or the player is still busy. */
  castWaitingSupport(): boolean {
    if (this.executer.isMoving() || ActMyseflManager.ins().isExecute()) return false;
    const record = this.findWaitingSupport();
    if (!record) return false;
    const { skillId, targetId } = record;
    this.sendCast(skillId, targetId, targetId === 0 ? this.me.logicPos : this.updateAim(record));
    return true;
  }

  /** Whether a support skill waits for the end of the present step or attack. */
  get hasWaitingSupport(): boolean {
    return this.findWaitingSupport() !== null;
  }

  /** Sends a plain attack on the target, or into the air. */
  sendAttack(skill: number): void {
    const { lock, me, skills } = this;
    if (!this.attackReqPreHand(skill)) return;
    const { x, y } = me.logicPos;
    const target = lock?.logicPos ?? { x: 0, y: 0 };
    BattleService.ins().sendSkillAttack(skill, x, y, lock?.id ?? 0, target.x, target.y);
    skills.waitForAnswer(skill);
    this.setContinueSkill(skill);
    this.lockActions(skill, GConst.TIME_PHYSICS_ATTACK_USE);
    this.endSingleAttack(skill);
  }

  /** Attacks the target again after a step or attack has ended. Returns true when the next action has been decided. */
  attackContinueCheck(): boolean {
    const { executer, skills } = this;
    const { goal, agenda } = executer;
    if (ActMyseflManager.ins().isExecute() || controllers.manual.isSteering || skills.currSpeciaSkill)
      return false;
    const { lock } = this;
    // A cast at a place on the ground (target 0) keeps its aim.
    if (lock && goal.targetId !== 0) goal.targetId = lock.id;
    const target = lock ?? BaseSceneManager.assets.getAvatarFight(goal.targetId);
    if (!target || target.isDead()) {
      if (this.isAuto && controllers.autoFight?.checkContinuDo() && this.lock) return true;
      // The player doesn't walk on to a dead target.
      if (executer.isAttackAction() && goal.targetId !== 0) executer.clearQueueAndTarget();
      return false;
    }
    if (controllers.autoFight?.isCanAttTarget() === false) return false;
    if (executer.isToCacheAttack(goal) || agenda.length > 1) return false;
    // The goal leaves the list with the first attack. If the attack mode protects the target, the player attacks only
    // once: the server decides about that attack.
    if (agenda.length === 0 && !this.isAuto && isProtected(target)) {
      explainPkMode();
      executer.clearQueueAndTarget();
      return false;
    }
    if (agenda.length === 1 && goal.action === EXECUTE_ACTION_ATTACK_SKILL) {
      executer.doAction();
      return true;
    }
    if (!this.isAuto && !skills.continueSkill && !lead.continuAttack) return false;
    lead.continuAttack = false;
    executer.clearQueueAndTarget();
    ActMyseflManager.ins().parseAction(target, true);
    return true;
  }

  /** Lets an idle player cast the skills that he casts by himself, such as calling a beast. */
  useAutoSkill(): void {
    if (!this.isAuto) TimerManager.once(AUTO_SKILL_MS, this, this.doAutoSkill);
  }

  /** A cooldown has ended: casts the skill that has waited for it. */
  onCooldownOver(): void {
    TimerManager.callLater(this, this.resumeCast);
  }

  private resumeCast(): void {
    if (this.castWaitingSupport()) return;
    const { action, skillId } = this.executer.goal;
    if (action === EXECUTE_ACTION_ATTACK_SKILL && skillId === 0) this.attackContinueCheck();
  }

  private doAutoSkill(): void {
    const { skills } = this;
    if (this.me.getStateInput() !== StateInputType.idle) return;
    for (const group of [...skills.getAutoSkills()]) {
      if (ActMyseflManager.ins().isExecute()) return;
      const skill = skills.jobMGR.getReady(group);
      if (!skill) continue;
      this.castQuietly(skill);
      if (!skills.getAutoSkills().includes(group)) return;
    }
  }

  /** Casts a skill without messages to the player. */
  private castQuietly(skill: number): void {
    const record = this.skills.createAction(skill, false);
    if (!record || this.takeSupportCast(record)) return;
    this.preSkillSendHand(record);
    record.recyle();
  }

  private findWaitingSupport(): ExeActionInfo | null {
    const { me, skills } = this;
    const record = skills.usePreSkill();
    if (!record || !this.isSupportCast(record)) return null;
    const isHeld = !me.canAttack() || skills.currSpeciaSkill !== null;
    return isHeld ? null : record;
  }

  private isSupportCast({ action, skillId, targetId, tx, ty }: ExeActionInfo): boolean {
    const skill = SkillModel.ins().records.getSkill(skillId);
    if (action !== EXECUTE_ACTION_ATTACK_SKILL || !skill || !isSupportSkill(skill)) return false;
    const isInReach =
      skill.sr === 0 || ZelMapUtil.getDistance(this.me.logicPos, { x: tx, y: ty }) <= skill.sr;
    return targetId === 0 || isInReach;
  }

  /** Casts a skill if it is a support skill. Returns false for others. */
  private castSupport(id: number): boolean {
    const skill = SkillModel.ins().records.getSkill(id);
    const record = skill && isSupportSkill(skill) ? this.skills.createAction(id, false) : null;
    return record !== null && this.takeSupportCast(record);
  }

  /**
   * Chooses the skill if the attack is a cast, and returns false if it is a plain attack. Mages and taoists always
   * cast. A warrior casts when a skill is chosen that isn't a plain attack.
   */
  private chooseCast(goal: ExeActionInfo): boolean {
    const { skills } = this;
    if (RoleModel.ins().info.job !== JobEnum.Warrior) return true;
    const chosen = skills.usePreSkill();
    if (chosen) {
      if (isSwitchSkill(goal.skillId)) goal.skillId = chosen.skillId;
      return true;
    }
    if (goal.skillId || !this.isAuto) return false;
    goal.skillId = skills.getAutoShowSkill();
    return goal.skillId > 0 && !isSwitchSkill(goal.skillId);
  }

  /** Moves the aim of a record to where its target is now, and returns that cell. */
  private updateAim(record: ExeActionInfo): Cell {
    const { lock } = this;
    if (lock && lock.id === record.targetId) {
      record.tx = lock.logicPos.x;
      record.ty = lock.logicPos.y;
    }
    return { x: record.tx, y: record.ty };
  }

  /** Walks to where the skill reaches the target, and casts it there. */
  private walkAndCast({ sceneId, tx, ty, targetId, skillId }: ExeActionInfo): void {
    const action = EXECUTE_ACTION_ATTACK_SKILL;
    const again = ActMyseflManager.ins().createAction(action, sceneId, tx, ty, targetId, skillId);
    this.executer.clearQueueAndTarget();
    this.executer.execute(again);
  }

  /**
   * Tells the player why an attack has failed. During an automatic fight he isn't told, because the fight tries
   * again.
   */
  private explainFailure(text: string): void {
    if (!this.isAuto) notices.tip(ZelLang.getLang(text));
  }

  /**
   * Adds running steps toward the goal until it is at most `range` cells away. Adds none if the steps would go round
   * in a circle.
   */
  private getToDistancePoints(
    range: number,
    direction: Direction,
    from: Readonly<Cell>,
    goal: Readonly<Cell>,
  ): void {
    const { agenda } = this.executer;
    let at: Cell = { ...from };
    for (;;) {
      const excess = ZelMapUtil.getDistance(at, goal) - range;
      if (excess <= 0) return;
      const next = ZelMapUtil.getAround(at, excess === 1 ? 1 : 2, direction);
      if (!next) return;
      if (agenda.passes(next.x, next.y)) {
        agenda.clearSteps();
        return;
      }
      agenda.addStep(next.x, next.y, MoveType.Run);
      at = next;
    }
  }

  /** Sends the cast of a record. With the skill 0 the player only stops. */
  private sendSkill(record: ExeActionInfo): void {
    const { me, executer } = this;
    const { skillId: skill, targetId, tx, ty } = record;
    if (!this.attackReqPreHand(skill)) return;
    const hasOtherTarget =
      record.action === EXECUTE_ACTION_ATTACK_SKILL && targetId !== 0 && targetId !== me.id;
    if (hasOtherTarget && !this.lock) {
      Logger.log('sendSkill：施法目标已不存在');
      executer.clearQueueAndTarget();
      executer.resetIdel();
      return;
    }
    this.setContinueSkill(skill);
    this.sendCast(skill, targetId, { x: tx, y: ty });
    this.endSingleAttack(skill);
  }

  private sendCast(skill: number, target: number, { x, y }: Readonly<Cell>): void {
    const { me, skills } = this;
    skills.isUseSkill(true);
    skills.clearPreSkillBYId(skill);
    BattleService.ins().sendSkillAttack(skill, me.logicPos.x, me.logicPos.y, target, x, y);
    skills.waitForAnswer(skill);
    this.lockActions(skill, GConst.TIME_SKILL_USE);
  }

  /** Sets the skill with which the player attacks again after this one. */
  private setContinueSkill(skill: number): void {
    const { skills } = this;
    const { isContinue, isContinue2 } = SkillModel.ins().records.getSkill(skill)?.cfgInfo ?? {};
    if (isContinue === 1) skills.continueSkill = skill;
    else if (isContinue2) skills.continueSkill = skills.getGeneralSingleSkill();
  }

  /** Whether an attack can be sent now. If not, the player stops. */
  private attackReqPreHand(skill: number): boolean {
    const { me, skills, executer } = this;
    if (skill < 1) {
      executer.resetIdel(false);
      return false;
    }
    if (!me.canAttack()) {
      this.stopAttack();
      return false;
    }
    const known = SkillModel.ins().records.getSkill(skill);
    if (!known) {
      Logger.log('不存在的skill', skill);
      executer.resetIdel();
      return false;
    }
    if (known.groupId === SkillGroupEnum.HeroMumboAngry && !skills.getMorphologySkill()) {
      skills.clearPreSkillBYId(skill);
      skills.clearContinueSkillBYId(skill);
      lead.continuAttack = true;
      this.attackContinueCheck();
      return false;
    }
    if (executer.isMoving()) executer.resetIdel();
    return true;
  }

  /**
   * Lets no new action start until the attack is over. `usual` is its length in milliseconds if the skill's table
   * names none.
   */
  private lockActions(skill: number, usual: number): void {
    const { me } = this;
    // The figure stands until the server's answer shows the attack.
    if (me.isMoving()) me.resetIdle(true);
    const speedAtt = me.info?.speedAtt ?? 0;
    const time = SkillModel.ins().records.getCastInterval(skill) || usual;
    ActMyseflManager.ins().startExecute(speedAtt > 0 ? time / speedAtt : time);
  }

  /**
   * Ends the attack after one blow, unless the setting says that the player attacks on. A harmless skill always ends
   * it.
   */
  private endSingleAttack(skill: number): void {
    const endsAttack = isHarmless(SkillModel.ins().records.getSkill(skill));
    const isSingle = this.lock !== null && !SettingModel.ins().data.continueAttack;
    if (!this.isAuto && (endsAttack || isSingle)) this.executer.clearQueueAndTarget();
  }

  private stopAttack(): void {
    this.executer.clearQueueAndTarget();
    this.executer.resetIdel();
  }
}

/** Whether the target of a record is still alive. True for casts at a place. */
function hasLivingTarget({ targetId }: ExeActionInfo): boolean {
  return targetId === 0 || BaseSceneManager.assets.getAvatarFight(targetId)?.isDead() === false;
}

/** Whether a skill is one of the warrior's plain attacks, between which the player can switch. */
function isSwitchSkill(skill: number): boolean {
  const group = SkillModel.ins().records.getSkill(skill)?.groupId ?? 0;
  return group !== 0 && !NewSkillManager.ins().isSkillByGroupId(group);
}
