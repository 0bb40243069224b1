import { BaseClass } from '../../core/BaseClass';
import { EnumPlayerAction, JobEnum, MoveType } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { type Direction, StateInputType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { StateInput } from '../../figures/avatar/StateInput';
import { journey } from '../../model/map/journey';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import type { PlayerMyself } from '../../world/PlayerMyself';
import { AutoSkills } from '../skill/AutoSkills';
import { NewSkillManager } from '../skill/NewSkillManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { ActMyseflManager, ATTACKS } from './ActMyseflManager';
import { Agenda } from './Agenda';
import { AttackPlanner } from './AttackPlanner';
import { ARRIVALS, STANDS_FIRST } from './arrivals';
import { ClickMark } from './ClickMark';
import { controllers } from './controllers';
import { FollowUp } from './FollowUp';
import { GoalPlanner, WAYS } from './GoalPlanner';
import { safeZone } from './SafeZone';
import { Steps } from './Steps';

/** Milliseconds after which a player who couldn't take his step tries again. */
const AGAIN_MS = 100;
/** Values of `MoveType` for moves that take the player to a distant place: his goal is forgotten then. */
const TRANSFERS = [3, 4, 6, 7];

const {
  EXECUTE_ACTION_CLEAR,
  EXECUTE_MOVE_ONCE_MOUSE,
  EXECUTE_MOVE_ONECE_DIR,
  EXECUTE_ACTION_ATTACK_NULL,
  EXECUTE_ACTION_ATTACK_SKILL,
  EXECUTE_ACTION_PICK,
  TEXTLINK_TRACE_SCENE,
  MOUSE_CLICK_TARGET_MOVE,
} = EnumPlayerAction;

/**
 * Runs the actions of the own player, one at a time: leads him to the goal step by step, and lets him do there what
 * he came for.
 */
export class ActExecuter extends BaseClass {
  /** The goal, and the steps that lead there. */
  readonly agenda = new Agenda();
  readonly planner: GoalPlanner = new GoalPlanner(this);
  readonly attack: AttackPlanner = new AttackPlanner(this);
  /** The mark on the ground where the player has clicked. */
  readonly mark = new ClickMark();

  private readonly steps = new Steps(this);
  private readonly followUp = new FollowUp(this, this.steps);
  /** Whether the map has loaded. Before that, no action starts. */
  private isMapReady = false;

  constructor() {
    super();
    ActMyseflManager.ins().executer = this;
    AutoSkills.due.add(() => this.useAutoSkill());
  }

  /** The present goal; empty for none. */
  get goal(): ExeActionInfo {
    return this.agenda.targetAction;
  }

  /** The player or monster that is the own player's target; null for none. */
  get lockedFighter(): SceneFightAvatar | null {
    return TargetSelectManager.ins().getLockObj();
  }

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  private get actions(): ActMyseflManager {
    return ActMyseflManager.ins();
  }

  init(): void {
    this.attack.init();
  }

  /** Accepts actions from now on, because the player can act on a new map. */
  start(): void {
    this.steps.clear();
    this.me.lockMove = false;
    this.me.statePlayOverBack = () => this.statePlayOver();
    this.isMapReady = true;
    this.clearQueueAndTarget();
    safeZone.enter(this.me.logicPos);
    const bus = Observer.ins();
    bus.register(SceneObjEvent.SECENE_MOVE_ME, this, this.onObjectMove);
    bus.register(MyselfEvent.DOUBLE_CLICK, this, this.onDoubleClick);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.onHookChange);
    bus.register(MyselfEvent.CLEARE_MOVE, this.steps, this.steps.clear);
    bus.register(TaskEvent.MAIN_TASK_CHANGE, this, this.onTaskChange);
    bus.register(SkillEvent.PUBLIC_CD_OVER, this.attack, this.attack.onCooldownOver);
    bus.register(SkillEvent.SKILL_CD_OVER, this.attack, this.attack.onCooldownOver);
    NewSkillManager.ins().start();
    // A key that the player has held since before the map loaded moves him from now on.
    this.steer();
  }

  /** The player leaves the map: forgets all actions. */
  reset(): void {
    this.isMapReady = false;
    this.clearQueueAndTarget();
    this.resetIdel();
    this.mark.hide();
  }

  /** Starts an action, and returns its record to the pool. */
  execute(record: ExeActionInfo): void {
    if (this.isMapReady && this.attack.takeSupportCast(record)) return;
    if (!this.isMapReady && record.action !== EXECUTE_ACTION_CLEAR) {
      if (WAYS.includes(record.action)) journey.setGoal(GConst.curSceneId, () => this.execute(record));
      else record.recyle();
      return;
    }
    // A new action replaces one that still waits for the end of a step.
    this.agenda.forgetDelayed();
    if (this.runWithoutGoal(record)) return;
    const { goal } = this;
    if (!goal.isEmpty && goal.equil(record)) {
      // After a cast, the figure may keep its last pose although the player does nothing.
      const isResting = this.me.getStateInput() === StateInputType.idle || !this.me.isPlaying();
      Logger.log(`ActExecuter.execute 目标行为与当前行为一致${isResting ? ',但是待机状态下继续执行' : ''}`);
      if (!isResting) {
        record.recyle();
        return;
      }
    }
    this.clearQueueAndTarget();
    this.steps.isOffCourse = false;
    this.agenda.setGoal(record);
    this.planner.plan();
  }

  /**
   * A step, attack or cast has ended: starts what follows. `isElsewhere` says that a skill has moved the player, so
   * that his planned steps begin at the wrong cell.
   */
  onActionDone(isElsewhere = false): void {
    this.steps.isOffCourse ||= isElsewhere;
    if (this.isMapReady && !this.isMoving()) this.followUp.afterAction();
  }

  /**
   * The server has put the player on another cell. With `clears` his goal is forgotten, otherwise he finds a new way
   * to it.
   */
  getForcePos(x: number, y: number, clears = false): void {
    const { me } = this;
    Logger.log('S->强制坐标：', me.logicPos.x, me.logicPos.y, x, y);
    // If the last step has no answer yet, this message means that the server has refused it.
    const isRefused = me.lockMove;
    this.actions.startExecute(0);
    me.lockMove = false;
    this.agenda.forgetDelayed();
    this.clearNavigation();
    this.resetIdel();
    this.attack.useAutoSkill();
    me.logicPos.x = x;
    me.logicPos.y = y;
    me.updatePos();
    BaseSceneManager.updateMyLocalPos();
    if (!isRefused) controllers.autoFight?.onForcePos(clears);
    if (clears) this.clearQueueAndTarget();
    const hasArrived = BaseSceneManager.isReady && journey.arrive();
    if (isRefused) this.retryLater(this.steps.recordRefusal());
    else if (!this.steer() && !hasArrived && !clears) this.reParseAction();
    this.mark.hide();
    Observer.ins().notify(SceneObjEvent.ME_FORCE_MOVE);
  }

  /** Puts the player on the cell to which a skill has moved him. An attack goes on from there. */
  forceMoveBySkill(x: number, y: number): void {
    this.getForcePos(x, y);
    if (this.isAttackAction()) this.attack.attackContinueCheck();
  }

  /** Returns the next step toward a cell, or null if the player can't get nearer. */
  getAMoveInfoToPoint(x: number, y: number, pixelX?: number, pixelY?: number): ExeActionInfo | null {
    return this.steps.getAMoveInfoToPoint(x, y, pixelX, pixelY);
  }

  /**
   * Takes the next step that the player asks for with a key, the joystick or a mouse button. Returns false if he
   * holds none of them, or can't go that way now. In the second case, other actions go on, and the step is tried
   * again soon.
   */
  steer(): boolean {
    const { manual } = controllers;
    if (!manual.isSteering) return false;
    const hasStep = manual.step();
    if (!hasStep) this.retryLater();
    return hasStep;
  }

  /**
   * Takes a step for a key or the joystick, at most `most` cells long. Returns false if the player can't go that way
   * now.
   */
  stepToward(direction: Direction, most: 1 | 2 = 2): boolean {
    return this.takeManualStep(() => this.steps.findStepToward(direction, most));
  }

  /**
   * Takes a step toward the pointer, for a mouse button that is held on the map. Returns false if the player can't go
   * there now.
   */
  stepToPointer(): boolean {
    return this.takeManualStep(() => this.steps.findStepToPointer());
  }

  moveCheck(): boolean {
    return this.steps.moveCheck();
  }

  isMoving(): boolean {
    return this.steps.isMoving;
  }

  isPicking(): boolean {
    return this.goal.action === EXECUTE_ACTION_PICK;
  }

  /**
   * Whether the player has a goal from which monsters and drops must not distract him: he goes somewhere, or attacks
   * somebody whom he has chosen himself. False while he roams during an automatic fight.
   */
  get isBound(): boolean {
    const { goal } = this;
    if (this.isAttackAction()) return lead.type === null && this.lockedFighter !== null;
    return !goal.isEmpty && !(goal.action === TEXTLINK_TRACE_SCENE && lead.isRunning);
  }

  isAttackAction(): boolean {
    return ATTACKS.includes(this.goal.action);
  }

  /**
   * Whether the player is attacking this target. After an attack was sent, the figure rests until the server answers;
   * the lock of `ActMyseflManager` shows that the attack goes on.
   */
  isKillTarget(id: number): boolean {
    const isResting = this.me.getStateInput() === StateInputType.idle && !this.actions.isExecute();
    return this.isAttackAction() && this.goal.targetId === id && !isResting;
  }

  /** The player has taken a step: removes the mark of his click, unless he walks there. */
  onStepTaken(): void {
    if (this.goal.action !== MOUSE_CLICK_TARGET_MOVE) this.mark.hide();
  }

  /** If the player is idle, casts the skills that are cast automatically, such as calling a beast. */
  useAutoSkill(): void {
    this.attack.useAutoSkill();
  }

  onSocketClose(): void {
    this.actions.startExecute(0);
    this.clearQueueAndTarget();
    this.resetIdel();
  }

  /** Forgets the goal and all steps. */
  clearQueueAndTarget(): void {
    this.me.dashStep = 0;
    this.clearNavigation();
    this.agenda.clear();
  }

  /** Stops the player. Unless `force` is set, a fighting player keeps his fighting pose. */
  resetIdel(force = true): void {
    const { me } = this;
    lead.walks.run(false);
    this.steps.clear();
    Tween.kill(me);
    const hasTarget = TargetSelectManager.ins().getLockObj() !== null;
    const isFighting = lead.isRunning || this.isAttackAction();
    const mayKeepPose = !force && isFighting && hasTarget;
    // A dead player keeps lying until he is revived.
    if (!me.isDead() && !(mayKeepPose && me.stayFightAct()))
      me.handState(StateInput.create(StateInputType.idle, -1, null, true));
    if (this.isAttackAction() && !hasTarget) this.clearQueueAndTarget();
  }

  /**
   * Delays an action until the present step ends, or until the present attack ends if the player steers. Returns
   * false when the action can start at once, or when steps of a way are still left.
   */
  isToCacheAttack(record: ExeActionInfo): boolean {
    const { isSteering } = controllers.manual;
    const isBusy = this.isMoving() || (isSteering && this.actions.isExecute());
    if (!isBusy || this.agenda.length > 0) return false;
    this.agenda.delay(record, isSteering);
    return true;
  }

  /** Starts the next step of the way, or at its end, the goal itself. */
  doAction(): void {
    if (!lead.isRunning && (this.actions.isExecute() || !this.canExtAction())) return;
    const next = this.agenda.takeNext();
    const goesOn = next ? this.perform(next) : this.startDelayed();
    if (goesOn) return;
    this.resetIdel();
    this.clearQueueAndTarget();
    this.attack.useAutoSkill();
  }

  /** Whether the player can act. If he can't, for example because he is stunned, his goal is forgotten. */
  canExtAction(): boolean {
    if (this.me.canMove()) return true;
    this.clearQueueAndTarget();
    return false;
  }

  /** Plans a new way to the goal from where the player is now. */
  reParseAction(): void {
    const { goal } = this;
    if (goal.isEmpty) {
      this.doAction();
      return;
    }
    const again = ExeActionInfo.getNewInfo().copy(goal);
    this.clearQueueAndTarget();
    this.execute(again);
  }

  /** Starts the action that waited for the end of a step. Returns false when none waited. */
  startDelayed(): boolean {
    const delayed = this.agenda.takeDelayed();
    if (delayed) this.execute(delayed);
    return delayed !== null;
  }

  /** Takes the step that `findStep` returns. Returns false if there is none, or if it can't be taken now. */
  private takeManualStep(findStep: () => ExeActionInfo | null): boolean {
    if (!this.isMapReady) return false;
    // An attack that the player has chosen while he steers comes before the next step.
    const isBusy = this.isMoving() || this.actions.isExecute();
    if (isBusy && this.agenda.hasUrgentAction) return true;
    this.agenda.forgetDelayed();
    const step = findStep();
    // A player who steers gives up his goal. If he can't go that way, he gives up only an attack, and a walk goes on.
    if (lead.type === null && (step || this.isAttackAction())) this.clearQueueAndTarget();
    if (!step) return false;
    journey.cancel();
    lead.begun.run(true);
    // A support skill that waits is also cast before the next step.
    if (isBusy && this.attack.hasWaitingSupport) {
      step.recyle();
      return true;
    }
    step.action = EXECUTE_MOVE_ONECE_DIR;
    return this.steps.takeManualStep(step);
  }

  /** Runs an action that never becomes a goal. Returns false for all others. */
  private runWithoutGoal(record: ExeActionInfo): boolean {
    switch (record.action) {
      case EXECUTE_ACTION_CLEAR:
        this.clearQueueAndTarget();
        break;
      case EXECUTE_MOVE_ONCE_MOUSE:
        this.stepToPointer();
        break;
      case EXECUTE_MOVE_ONECE_DIR:
        if (!this.steps.takeManualStep(record)) this.retryLater();
        return true;
      case EXECUTE_ACTION_ATTACK_NULL:
        if (this.isToCacheAttack(record)) return true;
        if (this.actions.isExecute()) break;
        if (lead.type === null) lead.begun.run(false);
        this.clearQueueAndTarget();
        if (RoleModel.ins().info.job === JobEnum.Warrior) this.attack.sendAttack(record.skillId);
        else this.attack.preSkillSendHand(record);
        break;
      case MOUSE_CLICK_TARGET_MOVE:
        // The click is kept even if the player can't walk yet, because a step has no answer or something holds him.
        if (!this.canWalkToClick(record)) break;
        lead.begun.run(true);
        return false;
      default:
        return false;
    }
    record.recyle();
    return true;
  }

  /**
   * Whether the player can walk to the place that he has clicked. A click on his own cell only turns him. The order of
   * the calls decides which reason he is told.
   */
  private canWalkToClick({ tx, ty }: ExeActionInfo): boolean {
    return this.canExtAction() && !this.steps.refuseEntry(tx, ty) && !this.me.isChangeDirAtMyPos();
  }

  /** Performs a step of the way, or the goal. Returns false when the player has nothing left to do. */
  private perform(record: ExeActionInfo): boolean {
    const { action } = record;
    if (action === EXECUTE_MOVE_ONCE_MOUSE) return this.performStep(record);
    if (!ATTACKS.includes(action)) return this.performArrival(record);
    this.performAttack(record);
    return true;
  }

  private performAttack(record: ExeActionInfo): void {
    if (this.steps.isOffCourse || this.attack.isTooFar(record)) {
      this.reParseAction();
      return;
    }
    this.attack.perform(record);
    const isHeld = this.me.notMoveInStates() || this.me.isGuide();
    if (isHeld && !this.actions.isExecute() && !this.goal.isEmpty) {
      // Something holds the player: he attacks when he is free.
      lead.continuAttack = true;
      this.retryLater();
      return;
    }
    const attacksAgain = lead.type !== null || SettingModel.ins().data.continueAttack;
    if (!attacksAgain || !this.lockedFighter) record.recyle();
  }

  /** Returns false when the player must not enter the cell. */
  private performStep(record: ExeActionInfo): boolean {
    const { tx: x, ty: y } = record;
    if (this.steps.refuseEntry(x, y)) {
      record.recyle();
      return false;
    }
    if (this.moveCheck()) {
      this.steps.doMove(record);
    } else if (this.me.canMove()) {
      this.agenda.putFirst(record);
      Logger.log('doaction.switch 移动请求失败，重新加回队列', record.tx, record.ty);
      if (!this.me.lockMove) this.standAndRetry();
    } else {
      record.recyle();
    }
    return true;
  }

  /** Does what the player came for. Returns false when nothing goes on after that. */
  private performArrival(record: ExeActionInfo): boolean {
    const { action, targetId } = record;
    if (action === MOUSE_CLICK_TARGET_MOVE) this.mark.hide();
    record.recyle();
    if (STANDS_FIRST.has(action)) this.resetIdel();
    if (ARRIVALS[action]?.(targetId)) return true;
    if (action !== EXECUTE_ACTION_PICK) return false;
    // The player has picked up a drop. If he still holds the mouse button, he goes on toward the pointer.
    this.clearQueueAndTarget();
    return this.steer();
  }

  /** Handles a move of the own player: the server has answered a step, or has put him on another cell. */
  private onObjectMove(_id: number, x: number, y: number, type: MoveType): void {
    this.me.lockMove = false;
    if (type > MoveType.Run) {
      this.getForcePos(x, y, TRANSFERS.includes(type));
      safeZone.check(this.me.logicPos);
    } else {
      this.steps.onAnswer(x, y, type);
    }
    safeZone.announce({ x, y });
  }

  /** The figure has finished a motion: the player rests if he has nothing left to do. */
  private statePlayOver(): void {
    const { goal } = this;
    const needsSkill = goal.action === EXECUTE_ACTION_ATTACK_SKILL;
    const canAttack = this.lockedFighter !== null && (!needsSkill || goal.skillId > 0);
    const hasMoreToDo = !goal.isEmpty && (!this.isAttackAction() || canAttack);
    if (!hasMoreToDo) this.resetIdel();
  }

  /**
   * A double click on the ground ends the present action. With `steps` the player also takes a step toward the
   * pointer.
   */
  private onDoubleClick(steps?: boolean): void {
    this.agenda.forgetDelayed();
    if (TargetSelectManager.ins().curMouseUnder instanceof SceneFightAvatar) return;
    this.clearQueueAndTarget();
    if (steps) this.stepToPointer();
  }

  private onHookChange(): void {
    if (lead.isRunning) this.clearQueueAndTarget();
  }

  private onTaskChange(): void {
    if (!this.me.isPlaying()) this.doAction();
  }

  /** Tries the next action again after a pause, which is `turns` times as long as usual. */
  private retryLater(turns = 1): void {
    TimerManager.once(turns * AGAIN_MS, this, this.retry);
  }

  /** Something holds the player on his way: he stands, and walks on when he is free. */
  private standAndRetry(): void {
    if (this.me.isMoving()) this.me.resetIdle(true);
    this.retryLater();
  }

  private retry(): void {
    if (!this.isMapReady || this.isMoving() || this.actions.isExecute() || this.steer()) return;
    if (!this.goal.isEmpty || this.me.isMoving()) this.followUp.chooseNext();
  }

  /** Removes the way from the small maps, and ends a walk that the game leads by itself. */
  private clearNavigation(): void {
    if (lead.isAutoPath) lead.walks.run(false);
    Observer.ins().notify(operationEvents.NAVIGATION_CLEAR);
  }
}
