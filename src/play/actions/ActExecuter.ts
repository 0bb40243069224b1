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
import { ActMyseflManager } from './ActMyseflManager';
import { Agenda } from './Agenda';
import { AttackPlanner } from './AttackPlanner';
import { ARRIVALS, STANDS_FIRST } from './arrivals';
import { ClickMark } from './ClickMark';
import { GoalPlanner, WAYS } from './GoalPlanner';
import { Onward } from './Onward';
import { safeZone } from './SafeZone';
import { Steps } from './Steps';
import { whatNext } from './whatNext';

/** Whoever is held fast, or steers against a wall, tries again so soon. */
const AGAIN_MS = 100;
/** Moves after which nothing that was planned makes sense. */
const TRANSFERS = [3, 4, 6, 7];

const {
  EXECUTE_ACTION_CLEAR,
  EXECUTE_MOVE_ONCE_MOUSE,
  EXECUTE_MOVE_ONECE_DIR,
  EXECUTE_ACTION_ATTACK_NULL,
  EXECUTE_ACTION_ATTACK_ONCE,
  EXECUTE_ACTION_ATTACK_TRACE,
  EXECUTE_ACTION_ATTACK_SKILL,
  EXECUTE_ACTION_PICK,
  TEXTLINK_TRACE_SCENE,
  MOUSE_CLICK_TARGET_MOVE,
} = EnumPlayerAction;

const ATTACKS: readonly string[] = [
  EXECUTE_ACTION_ATTACK_ONCE,
  EXECUTE_ACTION_ATTACK_TRACE,
  EXECUTE_ACTION_ATTACK_SKILL,
];

/**
 * Runs what the own player is to do, one thing at a time: step by step to the goal, where it does what it
 * went there for.
 */
export class ActExecuter extends BaseClass {
  readonly agenda = new Agenda();
  readonly planner: GoalPlanner = new GoalPlanner(this);
  readonly attack: AttackPlanner = new AttackPlanner(this);
  readonly mark = new ClickMark();

  private readonly steps = new Steps(this);
  private readonly onward = new Onward(this, this.steps);
  /** The scene is there: before that nothing is done on it. */
  private isHere = false;

  constructor() {
    super();
    ActMyseflManager.ins().executer = this;
    AutoSkills.due.add(() => this.useAutoSkill());
  }

  /** What the player is after now. */
  get goal(): ExeActionInfo {
    return this.agenda.targetAction;
  }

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

  start(): void {
    this.steps.clear();
    this.me.lockMove = false;
    this.me.statePlayOverBack = () => this.statePlayOver();
    this.isHere = true;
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
    // Whatever was held before the scene was there leads from now on.
    this.steer();
  }

  /** The scene is left, with all that was to be done there. */
  reset(): void {
    this.isHere = false;
    this.clearQueueAndTarget();
    this.resetIdel();
    this.mark.hide();
  }

  /** Runs an action and gives the record back. */
  execute(record: ExeActionInfo): void {
    if (this.isHere && this.attack.takeAside(record)) return;
    if (!this.isHere && record.action !== EXECUTE_ACTION_CLEAR) {
      if (WAYS.includes(record.action)) journey.setGoal(GConst.curSceneId, () => this.execute(record));
      else record.recyle();
      return;
    }
    // What was asked for before it, and hasn't begun yet, is no longer wanted.
    this.agenda.forgetDelayed();
    if (this.runAtOnce(record)) return;
    const { goal } = this;
    if (!goal.isEmpty && goal.equil(record)) {
      // After a cast the player may keep its last pose though nothing goes on.
      const rests = this.me.getStateInput() === StateInputType.idle || !this.me.isPlaying();
      Logger.log(`ActExecuter.execute 目标行为与当前行为一致${rests ? ',但是待机状态下继续执行' : ''}`);
      if (!rests) {
        record.recyle();
        return;
      }
    }
    this.clearQueueAndTarget();
    this.steps.isOffCourse = false;
    this.agenda.begin(record);
    this.planner.plan();
  }

  /** The step, strike or cast that was under way is over; it may have carried the player off his way. */
  onActionDone(isElsewhere = false): void {
    this.steps.isOffCourse ||= isElsewhere;
    if (this.isHere && !this.isMoving()) this.onward.go();
  }

  /** The server has placed the player. */
  getForcePos(x: number, y: number, clears = false): void {
    const { me } = this;
    Logger.log('S->强制坐标：', me.logicPos.x, me.logicPos.y, x, y);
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
    if (!isRefused) whatNext.hunter?.onForcePos(clears);
    if (clears) this.clearQueueAndTarget();
    const isThere = BaseSceneManager.isReady && journey.arrive();
    if (isRefused) this.waitOn(this.steps.countRefusal());
    else if (!this.steer() && !isThere && !clears) this.reParseAction();
    this.mark.hide();
    Observer.ins().notify(SceneObjEvent.ME_FORCE_MOVE);
  }

  /** A skill has moved the player. */
  forceMoveBySkill(x: number, y: number): void {
    this.getForcePos(x, y);
    if (this.isAttackAction()) this.attack.attackContinueCheck();
  }

  getAMoveInfoToPoint(x: number, y: number, pixelX?: number, pixelY?: number): ExeActionInfo | null {
    return this.steps.getAMoveInfoToPoint(x, y, pixelX, pixelY);
  }

  /**
   * The player's hands lead him on as long as they hold anything. @returns false where they lead nowhere: what can go
   * on does, and they are asked again soon.
   */
  steer(): boolean {
    const { hands } = whatNext;
    if (!hands.isSteering) return false;
    const leads = hands.step();
    if (!leads) this.waitOn();
    return leads;
  }

  /**
   * One step that way, as keys and joystick ask for it; a shorter one when the farther cell is blocked.
   * @returns false when he can't go there, or not yet.
   */
  stepToward(direction: Direction, most: 1 | 2 = 2): boolean {
    return this.stepByHand(() => this.steps.toward(direction, most));
  }

  /** The same for a button that is held on the map. */
  stepToPointer(): boolean {
    return this.stepByHand(() => this.steps.toPointer());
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
   * The player has set off for something, or fights somebody by hand. No monster or drop leads him off; while he roams
   * they may.
   */
  get isBound(): boolean {
    const { goal } = this;
    if (this.isAttackAction()) return lead.type === null && this.lockedFighter !== null;
    return !goal.isEmpty && !(goal.action === TEXTLINK_TRACE_SCENE && lead.isRunning);
  }

  isAttackAction(): boolean {
    return ATTACKS.includes(this.goal.action);
  }

  /** A stroke that has been sent shows with the server's answer: until then he only seems to rest. */
  isKillTarget(id: number): boolean {
    const rests = this.me.getStateInput() === StateInputType.idle && !this.actions.isExecute();
    return this.isAttackAction() && this.goal.targetId === id && !rests;
  }

  /** The mark stays until the player is where it clicked. */
  onStepTaken(): void {
    if (this.goal.action !== MOUSE_CLICK_TARGET_MOVE) this.mark.hide();
  }

  useAutoSkill(): void {
    this.attack.useAutoSkill();
  }

  onSocketClose(): void {
    this.actions.startExecute(0);
    this.clearQueueAndTarget();
    this.resetIdel();
  }

  clearQueueAndTarget(): void {
    this.me.dashStep = 0;
    this.clearNavigation();
    this.agenda.clear();
  }

  /** The player stands; unforced, a fighter keeps its guard. */
  resetIdel(force = true): void {
    const { me } = this;
    lead.walks.run(false);
    this.steps.clear();
    Tween.kill(me);
    const hasLock = TargetSelectManager.ins().getLockObj() !== null;
    const fights = lead.isRunning || this.isAttackAction();
    // Who has fallen lies until it is revived.
    if (!me.isDead() && (force || !fights || !hasLock || !me.stayFightAct()))
      me.handState(StateInput.create(StateInputType.idle, -1, null, true));
    if (this.isAttackAction() && !hasLock) this.clearQueueAndTarget();
  }

  /** Keeps an action for the end of the step that is under way, or the stroke of whoever steers; true when it did. */
  isToCacheAttack(record: ExeActionInfo): boolean {
    const { isSteering } = whatNext.hands;
    const isBusy = this.isMoving() || (isSteering && this.actions.isExecute());
    if (!isBusy || this.agenda.length > 0) return false;
    this.agenda.delay(record, isSteering);
    return true;
  }

  /** Takes the next of the queue. */
  doAction(): void {
    if (!lead.isRunning && (this.actions.isExecute() || !this.canExtAction())) return;
    const next = this.agenda.take();
    if (next ? this.perform(next) : this.doDelayed()) return;
    this.resetIdel();
    this.clearQueueAndTarget();
    this.attack.useAutoSkill();
  }

  /** False when the player can't act at all; what it was after is forgotten then. */
  canExtAction(): boolean {
    if (this.me.canMove()) return true;
    this.clearQueueAndTarget();
    return false;
  }

  /** Finds the way to the goal anew. */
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

  /** Begins what was asked for during a step; false when there was nothing. */
  doDelayed(): boolean {
    const delayed = this.agenda.takeDelayed();
    if (delayed) this.execute(delayed);
    return delayed !== null;
  }

  // What becomes of an action

  private stepByHand(find: () => ExeActionInfo | null): boolean {
    if (!this.isHere) return false;
    // What he has pressed since he steers comes before the next step, a turn too.
    const isBusy = this.isMoving() || this.actions.isExecute();
    if (isBusy && (this.agenda.hasUrgent || this.attack.hasAside)) return true;
    this.agenda.forgetDelayed();
    const step = find();
    // Who steers wants nothing of what he was after; a way goes on where he is led nowhere, but no fight.
    if (lead.type === null && (step || this.isAttackAction())) this.clearQueueAndTarget();
    if (!step) return false;
    journey.cancel();
    lead.begun.run(true);
    step.action = EXECUTE_MOVE_ONECE_DIR;
    return this.steps.steer(step);
  }

  /** Some actions never become a goal. */
  private runAtOnce(record: ExeActionInfo): boolean {
    switch (record.action) {
      case EXECUTE_ACTION_CLEAR:
        this.clearQueueAndTarget();
        break;
      case EXECUTE_MOVE_ONCE_MOUSE:
        this.stepToPointer();
        break;
      case EXECUTE_MOVE_ONECE_DIR:
        if (!this.steps.steer(record)) this.waitOn();
        return true;
      case EXECUTE_ACTION_ATTACK_NULL:
        if (this.isToCacheAttack(record)) return true;
        if (this.actions.isExecute()) break;
        this.clearQueueAndTarget();
        if (RoleModel.ins().info.job === JobEnum.Warrior) this.attack.sendAttack(record.skillId);
        else this.attack.preSkillSendHand(record);
        break;
      case MOUSE_CLICK_TARGET_MOVE:
        // A click that comes while a step has no answer yet, or while he is held fast, isn't lost: its way begins then.
        if (
          this.canExtAction() &&
          this.steps.mayEnter(record.tx, record.ty) &&
          !this.me.isChangeDirAtMyPos()
        ) {
          lead.begun.run(true);
          return false;
        }
        break;
      default:
        return false;
    }
    record.recyle();
    return true;
  }

  /** Does one record of the queue. @returns true when something goes on after it. */
  private perform(record: ExeActionInfo): boolean {
    const { action, targetId } = record;
    if (ATTACKS.includes(action)) {
      if (this.steps.isOffCourse || this.attack.isTooFar(record)) {
        this.reParseAction();
        return true;
      }
      this.attack.strike(record);
      const isHeld = this.me.notMoveInStates() || this.me.isGuide();
      if (isHeld && !this.actions.isExecute() && !this.goal.isEmpty) {
        // He strikes once he is let go.
        lead.continuAttack = true;
        this.waitOn();
        return true;
      }
      const goesOn = lead.type !== null || SettingModel.ins().data.continueAttack;
      if (!goesOn || !this.lockedFighter) record.recyle();
      return true;
    }
    if (action === EXECUTE_MOVE_ONCE_MOUSE) {
      const { tx: x, ty: y } = record;
      if (!this.steps.mayEnter(x, y)) {
        record.recyle();
        return false;
      }
      if (this.moveCheck()) {
        this.steps.doMove(record);
      } else if (this.me.canMove()) {
        this.agenda.putFirst(record);
        Logger.log('doaction.switch 移动请求失败，重新加回队列', record.tx, record.ty);
        if (!this.me.lockMove) this.standStill();
      } else {
        record.recyle();
      }
      return true;
    }
    if (action === MOUSE_CLICK_TARGET_MOVE) this.mark.hide();
    record.recyle();
    if (STANDS_FIRST.has(action)) this.resetIdel();
    if (ARRIVALS[action]?.(targetId)) return true;
    if (action !== EXECUTE_ACTION_PICK) return false;
    // Whoever still holds the ground where something lay is led on.
    this.clearQueueAndTarget();
    return this.steer();
  }

  // After a step

  /** The server's answer to a step, or its word on where the player stands. */
  private onObjectMove(_id: number, x: number, y: number, type: MoveType): void {
    this.me.lockMove = false;
    if (type > MoveType.Run) {
      this.getForcePos(x, y, TRANSFERS.includes(type));
      safeZone.check(this.me.logicPos);
    } else {
      this.steps.onAnswer(x, y, type);
    }
    safeZone.tell({ x, y });
  }

  private statePlayOver(): void {
    const { goal } = this;
    const needsSkill = goal.action === EXECUTE_ACTION_ATTACK_SKILL;
    const goesOn =
      !goal.isEmpty &&
      (!this.isAttackAction() || (this.lockedFighter !== null && (!needsSkill || goal.skillId > 0)));
    if (!goesOn) this.resetIdel();
  }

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

  /** Something holds the player fast, or stands in his way: he tries again soon. */
  private waitOn(turns = 1): void {
    TimerManager.once(turns * AGAIN_MS, this, this.tryAgain);
  }

  /** Held fast on his way, he stands until he is let go. */
  private standStill(): void {
    if (this.me.isMoving()) this.me.resetIdle(true);
    this.waitOn();
  }

  private tryAgain(): void {
    if (!this.isHere || this.isMoving() || this.actions.isExecute() || this.steer()) return;
    if (!this.goal.isEmpty || this.me.isMoving()) this.onward.next();
  }

  /** The small maps also show the way to where the player has clicked on the ground. */
  private clearNavigation(): void {
    if (lead.isAutoPath) lead.walks.run(false);
    Observer.ins().notify(operationEvents.NAVIGATION_CLEAR);
  }
}
