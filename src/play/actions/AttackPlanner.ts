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
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import type { PlayerMyself } from '../../world/PlayerMyself';
import { checkSafeArea, explainPkMode, isProtected } from '../battle/attackRules';
import { BattleService } from '../battle/BattleService';
import { NewSkillManager } from '../skill/NewSkillManager';
import { isForFriends } from '../skill/skillAim';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ActMyseflManager } from './ActMyseflManager';
import type { GoalPlanner } from './GoalPlanner';
import type { Runner } from './Runner';
import { whatNext } from './whatNext';

const { EXECUTE_ACTION_ATTACK_SKILL } = EnumPlayerAction;
const WARRIOR_REACH = 2;
/** A way round an obstacle ends this near to the target, whatever else the skill reaches. */
const WAY_REACH = 2;
/** Skills from this range on reach everywhere. */
const ENDLESS_RANGE = 100;
const AUTO_SKILL_MS = 50;

interface AttackRunner extends Runner {
  readonly planner: GoalPlanner;
  isMoving(): boolean;
  isAttackAction(): boolean;
  /** Keeps an action for the end of the step that is under way; true when it did. */
  isToCacheAttack(record: ExeActionInfo): boolean;
  /** One step toward a cell; around what is in the way. */
  getAMoveInfoToPoint(x: number, y: number, pixelX: number, pixelY: number): ExeActionInfo | null;
  /** The player stands; unforced, a fighter keeps its guard. */
  resetIdel(force?: boolean): void;
  execute(record: ExeActionInfo): void;
}

/** Decides how the own player attacks: from where, with which skill, and whether it goes on. */
export class AttackPlanner {
  /** Cells from which a warrior strikes. */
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

  /** Whether an attack may become the goal; casts are planned at once, and need nothing more. */
  admit(goal: ExeActionInfo): boolean {
    if (checkSafeArea(goal.skillId, this.lock, this.isAuto)) {
      // He is after nobody any more, and stands once his step is over.
      if (this.executer.isMoving()) this.executer.clearQueueAndTarget();
      else this.giveUp();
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

  /** Queues what leads to the strike; false when nothing is left to queue. */
  plan(goal: ExeActionInfo): boolean {
    const { me, executer, lock, skills } = this;
    if (!lock) {
      this.giveUp();
      return false;
    }
    const cell = lock.logicPos;
    Object.assign(goal, { targetId: lock.id, tx: cell.x, ty: cell.y });
    const far = ZelMapUtil.getDistance(me.logicPos, cell);
    const beside = far === 0 ? ZelMapUtil.getAround(cell, 1, Math.max(me.getDir(), 0)) : null;
    if (far === 0 && !beside) {
      this.tellFailure('err_attackDis');
      executer.clearQueueAndTarget();
      return false;
    }
    if (this.becomesCast(goal)) {
      goal.action = EXECUTE_ACTION_ATTACK_SKILL;
      this.excuteMagicattck(goal);
      return false;
    }
    if (beside) {
      executer.agenda.addStep(beside.x, beside.y, MoveType.Walk);
      return true;
    }
    if (far > this.warriAttDis) {
      if (whatNext.hands.isSteering) {
        this.tellFailure('err_outrect');
        executer.clearQueueAndTarget();
        return false;
      }
      const step = executer.getAMoveInfoToPoint(cell.x, cell.y, lock.x, lock.y);
      if (step) executer.agenda.putFirst(step);
      else executer.clearQueueAndTarget();
      return step !== null;
    }
    goal.skillId ||= (!this.isAuto && skills.continueSkill) || skills.getGeneralSingleSkill();
    if (SkillModel.ins().records.getSkill(goal.skillId)) return true;
    this.giveUp();
    return false;
  }

  /** One step was not enough, or the target has moved on: a stroke would hit the air. */
  isTooFar({ action }: ExeActionInfo): boolean {
    const { lock, me } = this;
    if (action === EXECUTE_ACTION_ATTACK_SKILL || !lock) return false;
    return ZelMapUtil.getDistance(me.logicPos, lock.logicPos) > this.warriAttDis;
  }

  /** The goal is reached: strikes or casts. */
  strike(goal: ExeActionInfo): void {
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

  /** Chooses the skill of a cast, and the way to where it reaches. */
  excuteMagicattck(goal: ExeActionInfo): void {
    const { me, executer, skills } = this;
    goal.skillId ||=
      (this.isAuto && skills.getAutoShowSkill()) ||
      skills.usePreSkill()?.skillId ||
      skills.continueSkill ||
      skills.getGeneralSingleSkill();
    if (this.castOnMyself(goal.skillId)) {
      // The next one is for the target.
      goal.skillId = 0;
      lead.continuAttack = true;
      return;
    }
    const { sr = 0 } = SkillModel.ins().records.getSkill(goal.skillId) ?? {};
    const cell = this.aimAtTarget(goal);
    if (sr > 0 && sr < ENDLESS_RANGE && ZelMapUtil.getDistance(me.logicPos, cell) > sr) {
      if (whatNext.hands.isSteering) {
        this.tellFailure('err_outrect');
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

  /** Casts what a record says, as far as it can be cast now. */
  preSkillSendHand(record: ExeActionInfo): void {
    const { me, executer, skills } = this;
    let skill = 0;
    if (record.skillId > 0 && skills.canUse(record.skillId)) {
      const known = SkillModel.ins().records.getSkill(record.skillId);
      if (!known) return;
      const chosen = skills.preUseSkillInfo;
      if (chosen?.skillId === record.skillId && isThere(chosen))
        Object.assign(record, { targetId: chosen.targetId, tx: chosen.tx, ty: chosen.ty });
      const cell = this.aimAtTarget(record);
      if (known.sr === 0 || ZelMapUtil.getDistance(me.logicPos, cell) <= known.sr) {
        skill = record.skillId;
      } else if (this.isAuto && cell.x !== 0 && cell.y !== 0) {
        this.follow(record);
        return;
      } else {
        this.tellFailure('err_outrect');
        if (chosen?.skillId === record.skillId) {
          skills.clearPreSkillBYId(record.skillId);
          executer.onActionDone();
          return;
        }
        executer.clearQueueAndTarget();
      }
    }
    record.skillId = skill;
    this.sendSkill(record);
  }

  /**
   * Takes a cast that hurts nobody: the player does it on the side, now or after the step or stroke that is under way,
   * and goes on with whatever he is after. @returns false for any other, or for a friend who is out of reach.
   */
  takeAside(record: ExeActionInfo): boolean {
    if (!this.isAside(record)) return false;
    this.skills.preUseSkillInfo = record;
    this.castAside();
    return true;
  }

  /** Does what has waited for that. @returns whether the player is busy with it now. */
  castAside(): boolean {
    if (this.executer.isMoving() || ActMyseflManager.ins().isExecute()) return false;
    const record = this.findAside();
    if (!record) return false;
    const { skillId, targetId } = record;
    this.sendCast(skillId, targetId, targetId === 0 ? this.me.logicPos : this.aimAtTarget(record));
    return true;
  }

  /** Such a cast only waits for the end of the step or stroke. */
  get hasAside(): boolean {
    return this.findAside() !== null;
  }

  sendAttack(skill: number): void {
    const { lock, me } = this;
    if (!this.attackReqPreHand(skill)) return;
    const { x, y } = me.logicPos;
    const target = lock?.logicPos ?? { x: 0, y: 0 };
    BattleService.ins().sendSkillAttack(skill, x, y, lock?.id ?? 0, target.x, target.y);
    this.goOnAfter(skill);
    this.lockFor(skill, GConst.TIME_PHYSICS_ATTACK_USE);
    this.endSingle(skill);
  }

  /** The locked target is attacked on. @returns true when that decides what happens next. */
  attackContinueCheck(): boolean {
    const { executer, skills } = this;
    const { goal, agenda } = executer;
    if (ActMyseflManager.ins().isExecute() || whatNext.hands.isSteering || skills.currSpeciaSkill)
      return false;
    const { lock } = this;
    // A cast at a place stays there.
    if (lock && goal.targetId !== 0) goal.targetId = lock.id;
    const target = lock ?? BaseSceneManager.assets.getAvatarFight(goal.targetId);
    if (!target || target.isDead()) {
      if (this.isAuto && whatNext.hunter?.checkContinuDo() && this.lock) return true;
      // Nobody runs on to where somebody has fallen.
      if (executer.isAttackAction() && goal.targetId !== 0) executer.clearQueueAndTarget();
      return false;
    }
    if (whatNext.hunter?.isCanAttTarget() === false || executer.isToCacheAttack(goal) || agenda.length > 1)
      return false;
    // The first stroke is still to come while the goal is: the server judges that.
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

  /** Skills that are cast by themselves while the player stands, such as calling a beast. */
  useAutoSkill(): void {
    if (!this.isAuto) TimerManager.once(AUTO_SKILL_MS, this, this.doAutoSkill);
  }

  onCooldownOver(): void {
    TimerManager.callLater(this, this.resumeCast);
  }

  private resumeCast(): void {
    // Whoever stands has waited only for that.
    if (this.castAside()) return;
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

  private castQuietly(skill: number): void {
    const record = this.skills.createAction(skill, false);
    if (!record || this.takeAside(record)) return;
    this.preSkillSendHand(record);
    record.recyle();
  }

  private findAside(): ExeActionInfo | null {
    const { me, skills } = this;
    const record = skills.usePreSkill();
    return record && this.isAside(record) && me.canAttack() && !skills.currSpeciaSkill ? record : null;
  }

  private isAside({ action, skillId, targetId, tx, ty }: ExeActionInfo): boolean {
    const skill = SkillModel.ins().records.getSkill(skillId);
    if (action !== EXECUTE_ACTION_ATTACK_SKILL || !skill || !isForFriends(skill)) return false;
    const isInReach =
      skill.sr === 0 || ZelMapUtil.getDistance(this.me.logicPos, { x: tx, y: ty }) <= skill.sr;
    return targetId === 0 || isInReach;
  }

  /** Whoever shields or heals himself in a fight needn't come near to anybody. */
  private castOnMyself(id: number): boolean {
    const skill = SkillModel.ins().records.getSkill(id);
    const record = skill && isForFriends(skill) ? this.skills.createAction(id, false) : null;
    return record !== null && this.takeAside(record);
  }

  /** Mages and taoists cast; a warrior does when a skill is chosen that is no plain stroke. */
  private becomesCast(goal: ExeActionInfo): boolean {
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

  /** Whom a record is for may have walked on since. @returns where it goes now. */
  private aimAtTarget(record: ExeActionInfo): Cell {
    const { lock } = this;
    if (lock && lock.id === record.targetId)
      Object.assign(record, { tx: lock.logicPos.x, ty: lock.logicPos.y });
    return { x: record.tx, y: record.ty };
  }

  /** Goes to where that cast reaches, and casts it there. */
  private follow({ sceneId, tx, ty, targetId, skillId }: ExeActionInfo): void {
    const action = EXECUTE_ACTION_ATTACK_SKILL;
    const again = ActMyseflManager.ins().createAction(action, sceneId, tx, ty, targetId, skillId);
    this.executer.clearQueueAndTarget();
    this.executer.execute(again);
  }

  /** Who fights by himself tries again: the player needn't know. */
  private tellFailure(text: string): void {
    if (!this.isAuto) notices.tip(ZelLang.getLang(text));
  }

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
        agenda.dropWay();
        return;
      }
      agenda.addStep(next.x, next.y, MoveType.Run);
      at = next;
    }
  }

  private sendSkill(record: ExeActionInfo): void {
    const { me, executer } = this;
    const { skillId: skill, targetId, tx, ty } = record;
    if (!this.attackReqPreHand(skill)) return;
    const isAtSomebody =
      record.action === EXECUTE_ACTION_ATTACK_SKILL && targetId !== 0 && targetId !== me.id;
    if (isAtSomebody && !this.lock) {
      Logger.log('sendSkill：施法目标已不存在');
      executer.clearQueueAndTarget();
      executer.resetIdel();
      return;
    }
    this.goOnAfter(skill);
    this.sendCast(skill, targetId, { x: tx, y: ty });
    this.endSingle(skill);
  }

  private sendCast(skill: number, target: number, { x, y }: Readonly<Cell>): void {
    const { me, skills } = this;
    skills.isUseSkill(true);
    skills.clearPreSkillBYId(skill);
    BattleService.ins().sendSkillAttack(skill, me.logicPos.x, me.logicPos.y, target, x, y);
    this.lockFor(skill, GConst.TIME_SKILL_USE);
  }

  /** The skill with which the fight goes on after this one. */
  private goOnAfter(skill: number): void {
    const { skills } = this;
    const { isContinue, isContinue2 } = SkillModel.ins().records.getSkill(skill)?.cfgInfo ?? {};
    if (isContinue === 1) skills.continueSkill = skill;
    else if (isContinue2) skills.continueSkill = skills.getGeneralSingleSkill();
  }

  /** What must hold before any attack is sent. */
  private attackReqPreHand(skill: number): boolean {
    const { me, skills, executer } = this;
    if (skill < 1) {
      executer.resetIdel(false);
      return false;
    }
    if (!me.canAttack()) {
      this.giveUp();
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

  /** The next action waits until the stroke is done. */
  private lockFor(skill: number, usual: number): void {
    const { me } = this;
    // He stands until the server shows it.
    if (me.isMoving()) me.resetIdle(true);
    const { speedAtt = 0 } = me.info ?? {};
    const time = SkillModel.ins().records.getCastInterval(skill) || usual;
    ActMyseflManager.ins().startExecute(speedAtt > 0 ? time / speedAtt : time);
  }

  /** One click is one attack, unless the player wants to go on; what hurts nobody begins no fight. */
  private endSingle(skill: number): void {
    const isHarmless = SkillModel.ins().records.getSkill(skill)?.cfgInfo.hurtKind === 0;
    const isSingle = this.lock !== null && !SettingModel.ins().data.continueAttack;
    if (!this.isAuto && (isHarmless || isSingle)) this.executer.clearQueueAndTarget();
  }

  private giveUp(): void {
    this.executer.clearQueueAndTarget();
    this.executer.resetIdel();
  }
}

/** Whom a skill was chosen for may have fallen before its turn came. */
function isThere({ targetId }: ExeActionInfo): boolean {
  return targetId === 0 || BaseSceneManager.assets.getAvatarFight(targetId)?.isDead() === false;
}

/** The strokes between which a warrior switches. */
function isSwitchSkill(skill: number): boolean {
  const group = SkillModel.ins().records.getSkill(skill)?.groupId ?? 0;
  return group !== 0 && !NewSkillManager.ins().isSkillByGroupId(group);
}
