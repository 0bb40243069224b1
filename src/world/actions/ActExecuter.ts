/*
 * Turns one requested action into a queue of steps with the goal as its last entry, and works
 * through that queue. `execute` either runs a record at once or copies it into `targetAction`,
 * plans a way and calls `doAction`, which hands the front record to `perform`. A step locks
 * further moves, goes to the server and runs as a tween; when the tween ends, `moveOver` leads to
 * `onActionDone`, which weighs portals, attacks and the player's input before it takes the next
 * record. Messages from the server come in through `onObjectMove`, which frees the lock, corrects
 * the place or has the way planned again. A goal on another scene waits in `sceneAction` until
 * `start` runs there.
 */
import { ItemPickUpManager } from '../../combat/auto/ItemPickUpManager';
import { OnHookManager } from '../../combat/auto/OnHookManager';
import { SettingModel } from '../../combat/settings/SettingModel';
import { NewSkillManager } from '../../combat/skill/NewSkillManager';
import { SkillEvent } from '../../combat/skill/SkillEvent';
import { TargetSelectManager } from '../../combat/target/TargetSelectManager';
import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { AssectFloorEnum, EnumPlayerAction, JobEnum, MoveType } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { GOperation } from '../../core/GOperation';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ResUrl } from '../../core/ResUrl';
import { Utils } from '../../core/Utils';
import { ZelLang } from '../../core/ZelLang';
import { Tween } from '../../engine';
import { RoleModel } from '../../role/RoleModel';
import type { PlayerMyself } from '../../scene/avatar/PlayerMyself';
import { SceneFightAvatar } from '../../scene/avatar/SceneFightAvatar';
import { StateInput } from '../../scene/avatar/StateInput';
import { MovieUIType, StateInputType } from '../../scene/kinds';
import type { SceneMovie } from '../../scene/movies/SceneMovie';
import { BaseSceneManager } from '../BaseSceneManager';
import { ClientMovieManager } from '../ClientMovieManager';
import { SceneObjEvent } from '../events';
import { KeyboardManager } from '../input/KeyboardManager';
import { MouseManager } from '../input/MouseManager';
import { Rocker } from '../input/Rocker';
import { neighbours } from '../neighbours';
import type { Cell } from '../path/AStar';
import { PathUtil } from '../path/PathUtil';
import { ZelAstar } from '../path/ZelAstar';
import { ZelMapUtil } from '../path/ZelMapUtil';
import { SceneService } from '../SceneService';
import { ActMyseflManager } from './ActMyseflManager';
import { AttackPlanner } from './AttackPlanner';
import { ExeActionInfo } from './ExeActionInfo';
import { SafeZone } from './SafeZone';

/**
 * Adds `Boss` to the known config tables for the type checker only; `perform` looks up in it
 * whether an id belongs to a boss.
 */
declare module '../../core/ConfigData' {
  interface ConfigTables {
    Boss: Table<object>;
  }
}

const CLICK_MARK = 21;
/**
 * Distance at which the walk to an NPC ends when its `npcDis` is missing or 0.
 */
const TALK_REACH = 2;
/** Moves after which nothing that was planned makes sense. */
const TRANSFERS = [3, 4, 6, 7];
const LOOT_DIG = 1;

const {
  EXECUTE_ACTION_CLEAR,
  EXECUTE_MOVE_ONCE_MOUSE,
  EXECUTE_MOVE_ONECE_DIR,
  EXECUTE_ACTION_ATTACK_NULL,
  EXECUTE_ACTION_ATTACK_ONCE,
  EXECUTE_ACTION_ATTACK_TRACE,
  EXECUTE_ACTION_ATTACK_SKILL,
  EXECUTE_ACTION_TRANSIT,
  EXECUTE_ACTION_PICK,
  EXECUTE_ACTION_SET_PATHS,
  TEXTLINK_TRACE_SCENE,
  AUTO_FIND_PATH,
  MOUSE_CLICK_TARGET_MOVE,
  TEXTLINK_TRACE_AUTOFIGHT,
  TEXTLINK_MONSTER_AUTOFIGHT,
  KILL_MONSTER_ENTRYID,
  AUTO_RAND_KILL_MONSTER,
  TEXTLINK_TRACE_NPC,
  TEXTLINK_TRACE_BC,
  TEXTLINK_TRACE_COLLECT,
} = EnumPlayerAction;

/** Goals whose way is shown as an automatic one. */
const SHOWN_WAYS: readonly string[] = [
  EXECUTE_ACTION_PICK,
  EXECUTE_ACTION_TRANSIT,
  TEXTLINK_TRACE_AUTOFIGHT,
  TEXTLINK_TRACE_SCENE,
  TEXTLINK_TRACE_BC,
  TEXTLINK_MONSTER_AUTOFIGHT,
  KILL_MONSTER_ENTRYID,
  AUTO_FIND_PATH,
  EXECUTE_ACTION_SET_PATHS,
];
/**
 * `EXECUTE_ACTION_ATTACK_NULL` isn't listed because `runAtOnce` deals with it, so it never becomes
 * a goal.
 */
const ATTACKS: readonly string[] = [
  EXECUTE_ACTION_ATTACK_ONCE,
  EXECUTE_ACTION_ATTACK_TRACE,
  EXECUTE_ACTION_ATTACK_SKILL,
];

/**
 * Runs what the own player is to do, one thing at a time: it plans the way, tells the server of every step,
 * and does at the goal what it went there for.
 */
export class ActExecuter extends BaseClass {
  /** What the player is after now, and what after that on another scene. They belong here, not to the pool. */
  readonly targetAction = new ExeActionInfo();
  /**
   * Filled by `leadToScene` while the player heads for a portal, and run by `start`.
   * `clearQueueAndTarget` leaves it alone; `destoryAll` resets it.
   */
  readonly sceneAction = new ExeActionInfo();
  /** Steps, and the goal as the last. */
  readonly actionLists: ExeActionInfo[] = [];
  readonly attack = new AttackPlanner(this);

  /**
   * A single action that waits for the end of the current step. A later one overwrites it.
   */
  private readonly cached = new ExeActionInfo();
  private readonly pathFinder = new PathUtil((scene) => ClientMovieManager.ins().getSceneTransit(scene));
  private readonly safeZone = new SafeZone();
  /**
   * True while the tween of a step runs. `onActionDone` returns at once as long as it is set, so
   * it must also be cleared when the tween is killed early.
   */
  private isWalking = false;
  /** Somebody may stand in the way on this map. */
  private checksBlocks = false;
  private mark: SceneMovie | null = null;
  /** A step was refused because the last one has no answer yet: it starts with the answer. */
  private awaitsAnswer = false;

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  private get actions(): ActMyseflManager {
    return ActMyseflManager.ins();
  }

  init(): void {
    this.attack.init();
  }

  /**
   * Takes up play on a scene: frees the move lock, resumes what was planned for this scene and
   * subscribes to the events that drive the queue.
   */
  start(): void {
    this.clearMoveTween();
    this.me.lockMove = false;
    this.me.statePlayOverBack = () => this.statePlayOver();
    // `execute` recycles the record it gets, so it is given a copy. If the goal lies on yet
    // another scene, `leadToScene` stores it in `sceneAction` again and heads for the next portal.
    if (this.sceneAction.isEmpty) this.clearQueueAndTarget();
    else this.execute(ExeActionInfo.getNewInfo().copy(this.sceneAction));
    this.safeZone.enter(this.me.logicPos);
    const bus = Observer.ins();
    bus.register(SceneObjEvent.SECENE_MOVE_ME, this, this.onObjectMove);
    bus.register(MyselfEvent.DOUBLE_CLICK, this, this.onDoubleClick);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.onHookChange);
    bus.register(MyselfEvent.CLEARE_MOVE, this, this.clearMoveTween);
    bus.register(TaskEvent.MAIN_TASK_CHANGE, this, this.onTaskChange);
    bus.register(SkillEvent.PUBLIC_CD_OVER, this.attack, this.attack.onCooldownOver);
    bus.register(SkillEvent.SKILL_CD_OVER, this.attack, this.attack.onCooldownOver);
  }

  /** The scene is left; what was to be done on another one stays. */
  reset(): void {
    this.resetIdel();
    this.cached.reset();
  }

  /** Runs an action and gives the record back. */
  execute(record: ExeActionInfo): void {
    // Read anew for each action. `goOnByInput` looks for somebody in the way only when monsters or
    // players can't be walked through.
    const { canPassMonster, canPassPlayer } = BaseSceneManager.assets;
    this.checksBlocks = !canPassMonster || !canPassPlayer;
    if (this.runAtOnce(record)) return;
    const { targetAction: goal } = this;
    // Asking again for the goal that is already under way changes nothing, so repeated clicks
    // don't restart the way. A player who stands idle isn't getting there, so then the goal is
    // planned again.
    if (!goal.isEmpty && goal.equil(record)) {
      const isIdle = this.me.getStateInput() === StateInputType.idle;
      Logger.log(`ActExecuter.execute 目标行为与当前行为一致${isIdle ? ',但是待机状态下继续执行' : ''}`);
      if (!isIdle) {
        record.recyle();
        return;
      }
    }
    // The order matters: clearing also resets `targetAction`, so the new goal can only be copied
    // in afterwards.
    this.clearQueueAndTarget();
    goal.copy(record);
    record.recyle();
    if (this.leadToScene()) this.planGoal();
  }

  /** The step, strike or cast that was under way is over. */
  onActionDone(): void {
    // During a step nothing is decided; `moveOver` clears the flag before it calls this method.
    if (this.isMoving()) return;
    const { me, targetAction: goal } = this;
    me.checkAlpha();
    if (NewSkillManager.ins.currSpeciaSkill) return;
    const { x, y } = me.logicPos;
    // With a pick-up as the goal, `perform` asks for the item itself when its turn comes.
    if (goal.action !== EXECUTE_ACTION_PICK) ItemPickUpManager.ins.autoPickUnderFeet(x, y);
    // A portal under the feet ends the plan, except while `OnHookManager` is running.
    // `sceneAction` survives this, so a goal beyond the portal isn't lost.
    if (!OnHookManager.ins.isRunning && ClientMovieManager.ins().getPortInfoByXY(x, y)) {
      this.clearQueueAndTarget();
      this.resetIdel();
      return;
    }
    // An attack that goes on has priority over input and queue. After that, input may settle the
    // matter; only if it doesn't is the queue looked at.
    if (this.isAttackAction() && this.attack.attackContinueCheck()) return;
    if (!this.goOnByInput()) this.goOn();
  }

  /** The server has placed the player. */
  getForcePos(x: number, y: number, clears = false): void {
    const { me } = this;
    Logger.log('S->强制坐标：', me.logicPos.x, me.logicPos.y, x, y);
    this.actions.startExecute(0);
    me.lockMove = false;
    this.cached.reset();
    this.clearNavigation();
    // Kills the tween before the new place is set. Otherwise it would go on pulling the player
    // toward the old cell.
    this.resetIdel();
    this.attack.useAutoSkill();
    me.logicPos.x = x;
    me.logicPos.y = y;
    me.updatePos();
    BaseSceneManager.updateMyLocalPos();
    OnHookManager.ins.onForcePos(clears);
    // The queued steps start from the old cell and are useless now. Either the whole plan is
    // dropped, or the goal is planned again from the new cell, unless `doCurrTransTask` returns
    // true.
    if (clears) this.clearQueueAndTarget();
    else if (!neighbours.task.doCurrTransTask()) this.reParseAction();
    this.hideMark();
    Observer.ins().notify(SceneObjEvent.ME_FORCE_MOVE);
  }

  /** A skill has moved the player. */
  forceMoveBySkill(x: number, y: number): void {
    // `clears` stays false here, so the goal isn't thrown away merely because a skill moved the
    // player.
    this.getForcePos(x, y);
    this.attack.attackContinueCheck();
  }

  /** One step toward a cell, one or two cells long; around what is in the way. */
  getAMoveInfoToPoint(x: number, y: number, pixelX?: number, pixelY?: number): ExeActionInfo | null {
    const { me } = this;
    const goal = { x, y };
    const far = ZelMapUtil.getDistance(me.logicPos, goal);
    if (far === 0) return null;
    // The pointer's pixels, when given, decide the direction; otherwise the two cells do.
    const direction =
      pixelX === undefined || pixelY === undefined
        ? ZelMapUtil.getDirByPoint(me.logicPos, goal)
        : ZelMapUtil.getDirByXY(me.x, me.y, pixelX, pixelY);
    let step: Cell | undefined = ZelMapUtil.getPos(me.logicPos, direction, 1);
    // If the neighbouring cell is blocked, the first cell of a planned way replaces it. Without
    // such a way the result is null.
    if (ZelAstar.isBlock(step)) {
      step = this.pathFinder.autoFindPath(me.logicPos, goal, 1, MoveType.Walk, me.canMove())?.paths[0];
    } else if (far > 2) {
      // Two cells are tried only for goals more than 2 away. For a goal at distance 5 the step is
      // two cells long if the second cell is free, else one; at distance 2 it is one cell.
      const next = ZelMapUtil.getPos(me.logicPos, direction, 2);
      if (!ZelAstar.isBlock(next)) step = next;
    }
    return step ? ExeActionInfo.step(step.x, step.y, MoveType.Run) : null;
  }

  /** Whether a new step may start now. */
  moveCheck(): boolean {
    const { me } = this;
    // `doMove` sets the lock and `onObjectMove` frees it. The flag set here makes `onObjectMove`
    // call `onActionDone`, which gets the refused step going again.
    if (me.lockMove) {
      Logger.log('移动太频繁');
      this.awaitsAnswer = true;
      return false;
    }
    // This check has a side effect: when the player can't act, queue and target are cleared.
    if (!this.canExtAction()) return false;
    if (me.notMoveInStates() || neighbours.dungeon.isLock() || NewSkillManager.ins.currSpeciaSkill)
      return false;
    if (GConst.curSceneId === GConst.SCENE_GC_W && neighbours.activity.isGuildWarPreShowTime()) {
      const { x, y } = BaseSceneManager.assets.getMouseLogicPos();
      if (!ZelAstar.isSafePoint(x, y)) {
        notices.tip('攻城战未开始，无法自由出入安全区');
        return false;
      }
    }
    return true;
  }

  /**
   * True from the start of a step's tween until it ends or is killed.
   */
  isMoving(): boolean {
    return this.isWalking;
  }

  isPicking(): boolean {
    return this.targetAction.action === EXECUTE_ACTION_PICK;
  }

  isAttackAction(): boolean {
    return ATTACKS.includes(this.targetAction.action);
  }

  /**
   * A player standing idle doesn't count as attacking, even if the goal still names this target.
   */
  isKillTarget(id: number): boolean {
    const isIdle = this.me.getStateInput() === StateInputType.idle;
    return this.isAttackAction() && this.targetAction.targetId === id && !isIdle;
  }

  isInSafeArea(): boolean {
    return this.safeZone.isSafe;
  }

  popupSafeTips(): void {
    this.safeZone.check(this.me.logicPos, true);
  }

  useAutoSkill(): void {
    this.attack.useAutoSkill();
  }

  onOtherViewLookHide(id: number): void {
    TargetSelectManager.ins().lock(id, false);
  }

  /**
   * Without a connection no step will be answered, so the running step, the queue and the goal are
   * dropped. `sceneAction` stays.
   */
  onSocketClose(): void {
    this.actions.startExecute(0);
    this.clearQueueAndTarget();
    this.resetIdel();
  }

  testFun(): void {
    this.onActionDone();
  }

  /**
   * Forgets the goal and the queued steps on this scene. `sceneAction` and `cached` are kept, so
   * callers that want those gone must reset them too.
   */
  clearQueueAndTarget(): void {
    this.me.dashStep = 0;
    this.clearNavigation();
    this.targetAction.reset();
    ExeActionInfo.recyleQueue(this.actionLists);
  }

  /**
   * Also drops what was planned for another scene; `cached` still stays.
   */
  destoryAll(): void {
    this.clearQueueAndTarget();
    this.sceneAction.reset();
  }

  /** The player stands; unforced, a fighter keeps its guard. */
  resetIdel(force = true): void {
    const { me } = this;
    OnHookManager.ins.showAutoFind(false);
    this.clearMoveTween();
    // `clearMoveTween` kills tweens only during a step, so this line takes care of others that run
    // on the player.
    Tween.kill(me);
    const hasLock = TargetSelectManager.ins().getLockObj() !== null;
    const fights = OnHookManager.ins.isRunning || this.isAttackAction();
    // The stance is kept only if the call is unforced, a fight is on, a target is locked and
    // `stayFightAct` agrees. If one of these fails, the player goes idle.
    if (force || !fights || !hasLock || !me.stayFightAct())
      me.handState(StateInput.create(StateInputType.idle, -1, null, true));
    // An attack goal is pointless without a locked target, so it goes together with its queue.
    if (this.isAttackAction() && !hasLock) this.clearQueueAndTarget();
  }

  /** Keeps an action for the end of the step that is under way; true when it did. */
  isToCacheAttack(record: ExeActionInfo): boolean {
    // With steps still in the queue the action isn't kept, and the record remains the caller's.
    // After true it has been recycled and must not be used again.
    if (!this.isMoving() || this.actionLists.length > 0) return false;
    this.cached.copy(record);
    record.recyle();
    return true;
  }

  /** Plans a way and queues its steps. */
  autoFindPaths(
    distance: number,
    goal: Readonly<Cell>,
    shows = true,
    wayPoints?: readonly Cell[] | null,
  ): boolean {
    const { me, pathFinder } = this;
    // While `followsCart` holds, the player walks instead of running.
    const type = neighbours.activity.followsCart() ? MoveType.Walk : MoveType.Run;
    const way = wayPoints
      ? pathFinder.getAutoFindPaths(me.logicPos, goal, distance, type, me.canMove(), wayPoints)
      : pathFinder.autoFindPath(me.logicPos, goal, distance, type, me.canMove());
    // The queue is untouched when there is no way; the caller decides what happens to the goal.
    if (!way) return false;
    // Listeners get copies of the cells, so they can change them without touching the way.
    if (shows) Observer.ins().notify(GOperation.NAVIGATION_SHOW, [way.paths.map((cell) => ({ ...cell }))]);
    // `types` runs parallel to `paths`: entry i tells how to move to cell i. The goal isn't added
    // here; `parseAction` puts it behind the steps.
    for (const [i, { x, y }] of way.paths.entries())
      this.actionLists.push(ExeActionInfo.step(x, y, way.types[i]));
    return true;
  }

  /** Takes the next of the queue. */
  doAction(): void {
    // While `OnHookManager` is running, neither check is made. Otherwise nothing is taken while an
    // action is still executing, and `canExtAction` may empty the queue.
    if (!OnHookManager.ins.isRunning && (this.actions.isExecute() || !this.canExtAction())) return;
    const next = this.actionLists.shift();
    // The kept action gets its turn only when the queue is empty.
    if (!next && !this.cached.isEmpty) {
      this.doCacheNextInfo();
      return;
    }
    // If `perform` returns false or nothing was left, the plan is finished: the player goes idle,
    // the rest is cleared and an automatic skill may follow.
    if (next && this.perform(next)) return;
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

  private get lockedFighter(): SceneFightAvatar | null {
    return TargetSelectManager.ins().getLockObj();
  }

  // From an action to its steps

  /** Some actions never become a goal. */
  private runAtOnce(record: ExeActionInfo): boolean {
    // True means the record is used up. Cases that `break` recycle it below; those that return
    // true have already passed it on or recycled it.
    switch (record.action) {
      case EXECUTE_ACTION_CLEAR:
        this.destoryAll();
        break;
      case EXECUTE_MOVE_ONCE_MOUSE:
        this.moveToMousePoint();
        break;
      case EXECUTE_MOVE_ONECE_DIR:
        if (!this.moveCheck()) break;
        // A step that has to wait goes into the queue, and `perform` and `doMove` know steps by
        // this action.
        record.action = EXECUTE_MOVE_ONCE_MOUSE;
        this.doMove(record);
        return true;
      case EXECUTE_ACTION_ATTACK_NULL:
        if (this.isToCacheAttack(record)) return true;
        if (this.actions.isExecute()) break;
        this.destoryAll();
        // The record is recycled right after this, so neither call may hold on to it.
        if (RoleModel.ins().info.job === JobEnum.Warrior) this.attack.sendAttack(record.skillId);
        else this.attack.preSkillSendHand(record);
        break;
      case MOUSE_CLICK_TARGET_MOVE:
        // The one case here that can still become a goal: false sends it on to planning.
        if (this.moveCheck() && !this.me.isChangeDirAtMyPos()) return false;
        break;
      default:
        return false;
    }
    record.recyle();
    return true;
  }

  /** A goal on another scene begins with the portal that leads there. */
  private leadToScene(): boolean {
    const { targetAction: goal, sceneAction } = this;
    // A `sceneId` below 1 means that the goal isn't tied to a scene. In both cases an older plan
    // for another scene is void.
    if (goal.sceneId === GConst.curSceneId || goal.sceneId < 1) {
      sceneAction.reset();
      return true;
    }
    // A direct portal is preferred. A route by way of other scenes is looked up only while an NPC
    // is being traced.
    const port =
      ClientMovieManager.ins().getPortByToSceneId(goal.sceneId) ??
      (GConst.curAutoTraceNpcId > 0
        ? this.pathFinder.getTransitPoint(GConst.curSceneId, goal.sceneId)
        : null);
    if (!port) {
      goal.reset();
      const { feiLinkTxt } = neighbours.task;
      if (feiLinkTxt) GOperation.opLinkText(feiLinkTxt);
      else notices.tip(ZelLang.getLang('err_toscene'));
      return false;
    }
    // The goal must be saved before it is turned into the walk to the portal. For a goal on scene
    // 5 while the player is on scene 2, `sceneAction` keeps the goal for 5 and `targetAction`
    // becomes a transit on 2.
    sceneAction.copy(goal);
    goal.reset();
    Object.assign(goal, {
      action: EXECUTE_ACTION_TRANSIT,
      sceneId: GConst.curSceneId,
      tx: port.x,
      ty: port.y,
      targetId: port.id,
    });
    return true;
  }

  /**
   * Sets how close the player has to get and shows the automatic way where it applies. The
   * distance stays 0, the cell itself, except for things to collect and NPCs.
   */
  private planGoal(): void {
    const { targetAction: goal } = this;
    const { action } = goal;
    const hook = OnHookManager.ins;
    let distance = 0;
    if (action === TEXTLINK_TRACE_COLLECT) {
      const thing = BaseSceneManager.assets.getCollectObj(goal.targetId);
      // With a `skillId` other than 0 the goal is kept even if the thing isn't there, and the cell
      // in the goal is used.
      if (goal.skillId === 0 && !thing) {
        goal.reset();
        return;
      }
      if (thing?.info) Object.assign(goal, { tx: thing.info.x, ty: thing.info.y });
      distance = 1;
      hook.showAutoFind(true, action);
    } else if (action === TEXTLINK_TRACE_NPC) {
      // `||` rather than `??`, so that a `npcDis` of 0 also gives `TALK_REACH`.
      distance = ClientMovieManager.ins().getNpcInfo(goal.targetId)?.info.npcDis || TALK_REACH;
      hook.stop();
      hook.showAutoFind(true, action);
    } else if (SHOWN_WAYS.includes(action)) {
      hook.showAutoFind(true, action);
    } else if (this.isAttackAction() && !this.attack.admit(goal)) {
      return;
    }
    this.parseAction(distance);
  }

  /**
   * Queues the steps if the goal is out of reach, then the goal, and starts. A hunt for random
   * monsters has no cell to walk to, and a goal within `distance` needs no steps.
   */
  private parseAction(distance: number): void {
    const { targetAction: goal } = this;
    const cell = { x: goal.tx, y: goal.ty };
    const isHunt = goal.action === AUTO_RAND_KILL_MONSTER;
    if (goal.action === EXECUTE_ACTION_ATTACK_ONCE || goal.action === EXECUTE_ACTION_ATTACK_TRACE) {
      // These two attacks leave the way to the planner; if it returns false, nothing is queued
      // here.
      if (!this.attack.plan(goal)) return;
    } else if (!isHunt && ZelMapUtil.getDistance(this.me.logicPos, cell) > distance) {
      const wayPoints = goal.action === EXECUTE_ACTION_SET_PATHS ? goal.pathPoints : null;
      if (!this.autoFindPaths(distance, cell, !OnHookManager.ins.isRunning, wayPoints)) {
        this.clearQueueAndTarget();
        return;
      }
      // Shown only once a way is found, so a click on an unreachable cell leaves no mark.
      if (goal.action === MOUSE_CLICK_TARGET_MOVE) this.showMark(cell);
    }
    // The queue gets `targetAction` itself, not a copy, and `doMove` relies on that when it
    // compares the two. A way of 3 cells thus makes 4 records, the first of which starts at once.
    this.actionLists.push(goal);
    this.doAction();
  }

  /** Finds the way to the goal anew. */
  private reParseAction(): void {
    const { targetAction: goal } = this;
    if (goal.isEmpty) {
      this.doAction();
      return;
    }
    // Clearing resets the goal, hence the copy. It also keeps `execute` from dismissing the copy
    // as the goal that is already under way.
    const again = ExeActionInfo.getNewInfo().copy(goal);
    this.clearQueueAndTarget();
    this.execute(again);
  }

  private doCacheNextInfo(): void {
    const next = ExeActionInfo.getNewInfo().copy(this.cached);
    // Emptied before it runs, so that the same action isn't taken a second time.
    this.cached.reset();
    this.execute(next);
  }

  /** Does one record of the queue. @returns true when something goes on after it. */
  private perform(record: ExeActionInfo): boolean {
    // The values are read out first because some cases recycle the record before they use them.
    const { action, targetId, param } = record;
    const { task, activity } = neighbours;
    const hook = OnHookManager.ins;
    if (ATTACKS.includes(action)) {
      this.attack.strike(record);
      // The record is kept only if the attack is to go on and a target is still locked.
      const goesOn = hook.type !== null || SettingModel.ins.data.continueAttack;
      if (!goesOn || !this.lockedFighter) record.recyle();
      return true;
    }
    switch (action) {
      case EXECUTE_MOVE_ONCE_MOUSE:
        if (this.moveCheck()) {
          this.doMove(record);
        } else if (!record.isEmpty) {
          // Back to the front, so that the steps keep their order. The next `doAction` tries it
          // again.
          this.actionLists.unshift(record);
          Logger.log('doaction.switch 移动请求失败，重新加回队列', record.tx, record.ty);
        }
        return true;
      case TEXTLINK_TRACE_NPC:
        if (activity.isYaBiaoing() && activity.yaBiaoNpcId === targetId) activity.showBiaoCheReward();
        else task.clickNpc(targetId, param);
        break;
      case EXECUTE_ACTION_SET_PATHS:
        // A `targetId` of 0 means that only the way mattered and nobody is to be spoken to.
        if (targetId !== 0) task.clickNpc(targetId, param);
        break;
      case EXECUTE_ACTION_TRANSIT:
        SceneService.ins().clickPort(targetId);
        break;
      case TEXTLINK_TRACE_COLLECT:
        this.dig(targetId);
        record.recyle();
        this.resetIdel();
        return true;
      case EXECUTE_ACTION_PICK:
        // The item may have gone while the player was on the way.
        if (BaseSceneManager.assets.isItemExsit(targetId)) ItemPickUpManager.ins.reqPickItem(targetId);
        break;
      case TEXTLINK_TRACE_AUTOFIGHT:
      case TEXTLINK_MONSTER_AUTOFIGHT:
      case AUTO_RAND_KILL_MONSTER:
        // The old goal is finished before the hunt starts. True then keeps `doAction` from
        // clearing whatever the hunt has planned by that time.
        record.recyle();
        this.resetIdel();
        hook.autoKillMonster();
        return true;
      case KILL_MONSTER_ENTRYID:
        record.recyle();
        this.resetIdel();
        if (ConfigData.ins.Boss[targetId]) hook.start();
        hook.autoKillMonsterByEntery(targetId);
        return true;
      case MOUSE_CLICK_TARGET_MOVE:
        this.hideMark();
        break;
    }
    record.recyle();
    return false;
  }

  private dig(id: number): void {
    const thing = BaseSceneManager.assets.getCollectObj(id);
    const { activity } = neighbours;
    if (!thing?.info || thing.info.isDeadState) return;
    const { digtime } = thing.info;
    // `digtime` is the moment until which the thing is taken; 0 means free. With a `digtime` of
    // 100 the request is refused at 100 and possible from 101.
    if (digtime > 0 && Utils.getTimestat() <= digtime) GOperation.showErrorMsg('其他玩家正在采集中');
    else if (activity.isPKLootMap()) {
      if (activity.getHasTimes(LOOT_DIG) > 0) activity.reqCollectTime(id);
      else notices.tip(ZelLang.getLang('lootTips4'));
    }
  }

  // Steps

  private moveToMousePoint(): void {
    const { assets } = BaseSceneManager;
    const { x, y } = assets.getMouseLogicPos();
    const pointer = assets.getMousePos();
    if (!this.moveCheck()) return;
    // There is no step when the pointer is over the player's own cell or no way is found.
    const step = this.getAMoveInfoToPoint(x, y, pointer.x, pointer.y);
    if (step) this.doMove(step);
  }

  private doMove(step: ExeActionInfo): void {
    const { me, actionLists } = this;
    const { tx, ty } = step;
    if (this.isMoving()) {
      // During a step, a further one in the same direction waits at the front of the queue. One in
      // another direction is sent at once and replaces the first queued step, but the goal itself
      // is never removed.
      if (ZelMapUtil.getDirByXY(me.logicPos.x, me.logicPos.y, tx, ty) === me.getDir()) {
        if (!actionLists.includes(step)) actionLists.unshift(step);
        return;
      }
      const [first] = actionLists;
      if (first && first !== this.targetAction && first.action === EXECUTE_MOVE_ONCE_MOUSE)
        actionLists.shift()?.recyle();
    } else if (this.actions.isExecute() && me.getStateInput() !== StateInputType.stuck) {
      // The player isn't walking but is busy with another action, so the step waits. The `stuck`
      // state doesn't hold it back.
      actionLists.unshift(step);
      return;
    }
    if (tx !== me.logicPos.x || ty !== me.logicPos.y) {
      // Locked before sending, so that no second step goes out until `onObjectMove` is called. The
      // tween doesn't wait for that call.
      me.lockMove = true;
      const type = step.moveType || MoveType.Run;
      SceneService.ins().sendMove(tx, ty, type);
      Logger.log('移动目标：', me.logicPos.x, me.logicPos.y, tx, ty);
      this.doMoveTween(tx, ty, type);
      // The mark stays only as long as the player is heading for the clicked cell.
      if (this.targetAction.action !== MOUSE_CLICK_TARGET_MOVE) this.hideMark();
    }
    step.recyle();
  }

  private doMoveTween(x: number, y: number, type: MoveType): void {
    const { me } = this;
    const place = { ...ZelMapUtil.toLocalByXY(x, y) };
    const [pixels, isAcross] = ZelMapUtil.getDistanceDirByPos(me.x, me.y, place.x, place.y);
    // Turns the distance in pixels into cells, as `movespeed` is the time for one walked cell. At
    // 500, running two cells takes 2 × 250 = 500, as long as walking one.
    const cells = pixels / (isAcross ? ZelMapUtil.getGridWidth() : ZelMapUtil.getGridHeight());
    const { movespeed } = RoleModel.ins().info;
    const time = Math.floor(cells * (type === MoveType.Run ? movespeed / 2 : movespeed));
    const direction = ZelMapUtil.getDirByXY(me.x, me.y, place.x, place.y);
    this.actions.startExecute(time);
    // The logical place jumps to the goal of the step at once, while the picture follows with the
    // tween. Planning and the comparison in `onObjectMove` therefore use the cell of arrival.
    me.logicPos.x = x;
    me.logicPos.y = y;
    me.handState(
      StateInput.create(type === MoveType.Run ? StateInputType.run : StateInputType.walk, direction),
    );
    this.isWalking = true;
    Tween.to<PlayerMyself>(me, place, time, { onUpdate: this.onStep, onEnd: this.moveOver });
  }

  /**
   * An arrow function, like `moveOver`, because the tween gets it without its object.
   */
  private readonly onStep = () => BaseSceneManager.updateMyLocalPos();

  private readonly moveOver = () => {
    // Must come first, since `onActionDone` does nothing while a step is under way. That call may
    // start the next step, so `logicPos` further down can already be the next cell.
    this.isWalking = false;
    if (!this.actions.isExecute()) this.onActionDone();
    Observer.ins().notify(SceneObjEvent.MAINPLAYER_UPDATE_POS);
    this.safeZone.check(this.me.logicPos);
  };

  private clearMoveTween(): void {
    // Tweens that don't belong to a step are left running.
    if (this.isWalking) Tween.kill(this.me);
    this.isWalking = false;
  }

  /** The server's answer to a step, or its word on where the player stands. */
  private onObjectMove(_id: number, x: number, y: number, type: MoveType): void {
    const { me } = this;
    me.lockMove = false;
    if (type > MoveType.Run) {
      // Types above `Run` place the player without a walk. Those in `TRANSFERS` also drop the
      // plan; after others the goal is planned again.
      this.getForcePos(x, y, TRANSFERS.includes(type));
      this.safeZone.check({ x, y });
    } else if (x !== me.logicPos.x || y !== me.logicPos.y) {
      Logger.log('onObjectrMove：服务器校正移动', type);
      // The server names another cell than the one assumed, so the player moves there from
      // wherever the picture is now.
      this.doMoveTween(x, y, type);
    } else if (this.awaitsAnswer && !this.actions.isExecute()) {
      // The place was right and a step had been refused in the meantime; this picks up the queue
      // again.
      this.awaitsAnswer = false;
      this.onActionDone();
    }
    this.safeZone.tell({ x, y });
  }

  // After a step

  /** What the player's hands say comes first. @returns true when that decided it. */
  private goOnByInput(): boolean {
    const hook = OnHookManager.ins;
    if (Rocker.isRocker) {
      // False is returned even so, which means `goOn` still runs after the rocker has had its
      // turn.
      Rocker.current?.nextMove();
      return false;
    }
    if (!MouseManager.isMouseDown || hook.isAutoDoding) {
      if (!hook.isAutoPath || !this.checksBlocks) return KeyboardManager.ins().checkMoveContinue();
      // Somebody may have stepped into the next cell since the way was planned, so it is checked
      // again before each step.
      const [next] = this.actionLists;
      if (next?.action !== EXECUTE_MOVE_ONCE_MOUSE || !ZelAstar.isBlock({ x: next.tx, y: next.ty }))
        return false;
      const { action, tx, ty } = this.targetAction;
      // If the blocked cell is the one with the item, a new way wouldn't help, and the item is
      // given up.
      if (action === EXECUTE_ACTION_PICK && tx === next.tx && ty === next.ty) this.clearQueueAndTarget();
      else this.reParseAction();
      return true;
    }
    if (!this.cached.isEmpty) {
      this.doCacheNextInfo();
      return true;
    }
    // With the button held, the player follows the pointer step by step.
    if (MouseManager.isMouseDownHold) this.moveToMousePoint();
    return false;
  }

  private goOn(): void {
    const { targetAction: goal } = this;
    const hook = OnHookManager.ins;
    // Something automatic may take over if there is no goal, a fighter is locked for an attack, or
    // a walk to a scene is made while `OnHookManager` runs.
    const isFree =
      goal.isEmpty ||
      (this.isAttackAction() && this.lockedFighter instanceof SceneFightAvatar) ||
      (goal.action === TEXTLINK_TRACE_SCENE && hook.isRunning);
    // Picking up comes before killing; the queue continues only if neither takes over.
    if (isFree && (ItemPickUpManager.ins.autoOnHookPick() || (hook.checkContinuDo() && hook.isKillMonster())))
      return;
    this.doAction();
  }

  private statePlayOver(): void {
    const { targetAction: goal } = this;
    const needsSkill = goal.action === EXECUTE_ACTION_ATTACK_SKILL;
    // The current state is left alone while a goal remains. An attack also needs a locked target,
    // and a skill attack a `skillId` above 0; otherwise the player goes idle.
    const goesOn =
      !goal.isEmpty &&
      (!this.isAttackAction() || (this.lockedFighter !== null && (!needsSkill || goal.skillId > 0)));
    if (!goesOn) this.resetIdel();
  }

  private onDoubleClick(steps?: boolean): void {
    this.cached.reset();
    // A double click on a fighter leaves the goal alone; only the kept action is gone.
    if (TargetSelectManager.ins().curMouseUnder instanceof SceneFightAvatar) return;
    this.clearQueueAndTarget();
    if (steps) this.moveToMousePoint();
  }

  private onHookChange(): void {
    // Starting drops the plan made by hand; stopping leaves the queue as it is.
    if (OnHookManager.ins.isRunning) this.clearQueueAndTarget();
  }

  private onTaskChange(): void {
    if (!this.me.isPlaying()) this.doAction();
  }

  private clearNavigation(): void {
    if (!OnHookManager.ins.isAutoPath) return;
    OnHookManager.ins.showAutoFind(false);
    Observer.ins().notify(GOperation.NAVIGATION_CLEAR);
  }

  // The mark where the player clicked

  private showMark(cell: Readonly<Cell>): void {
    // Takes the old mark away first, so there is at most one.
    this.hideMark();
    const { x, y } = ZelMapUtil.toLocal(cell);
    const url = ResUrl.getAtlasUrl(CLICK_MARK, MovieUIType.SceneEff);
    this.mark = BaseSceneManager.assets.playEffect(url, x, y, true, null, AssectFloorEnum.Bottom);
  }

  private hideMark(): void {
    // Leaving a scene takes it away with everything else.
    if (this.mark?.parent) this.mark.recycle();
    this.mark = null;
  }
}
