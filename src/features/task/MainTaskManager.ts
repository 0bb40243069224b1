import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { StateInputType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { parseList } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { textLinks } from '../../core/textLinks';
import { WindowManager } from '../../core/windows/WindowManager';
import { Monster } from '../../figures/avatar/Monster';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { EscortModel } from '../../model/map/EscortModel';
import { journey } from '../../model/map/journey';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import type { TaskRow } from '../../model/task/taskRows';
import type { GameByteArray } from '../../net/GameByteArray';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { ItemPickUpManager } from '../../play/auto/ItemPickUpManager';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { isIdle } from '../../play/auto/SelfStart';
import { TargetSelectManager } from '../../play/target/TargetSelectManager';
import { isAway, isUsingWindow } from '../../ui/whenCalm';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { canLeaveForTask } from './canLeaveForTask';
import * as conditions from './conditions';
import { GuideTypeEnum } from './guide/guideTables';
import { TaskGuideManager } from './guide/TaskGuideManager';
import { TaskService } from './TaskService';

/** If the player's level is lower than this, he is shown again and again how to continue his main task. */
const NEWCOMER_LEVEL = 20;
/** If the player is busy when the task should continue, the client tries again after this time, in milliseconds. */
const RETRY_MS = 1000;
/** If the target is nearer than this number of cells, the player walks to it. Otherwise the server moves him there. */
const WALK_CELLS = 5;
/** State of the main task in which the player kills monsters, picks up their drops, and then sees a guide. */
const HUNT_WITH_GUIDE = 70;

/** The kinds of targets to which a task can lead the player. */
enum Target {
  Monsters = 1,
  Npc = 2,
}

/** What the player does when he has reached a target, by the kind of the target. */
const ACTIONS: Record<number, EnumPlayerAction | undefined> = {
  [Target.Monsters]: EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  [Target.Npc]: EnumPlayerAction.TEXTLINK_TRACE_NPC,
};

/** Whether the player reads something that the task must not interrupt: a talk with an NPC, or a window that he uses. */
const isOccupied = (): boolean => {
  const isTalking = !isAway() && WindowManager.ins().isShow(GConst.WINDOW_MODULE_NPC_TALK);
  return GConst.isFirstGame || isUsingWindow() || isTalking;
};

/** Whether the player attacks another player. Only he himself begins that, also during an automatic fight. */
const isFightingPlayer = (): boolean => {
  const executer = ActExecuter.ins();
  return executer.isAttackAction() && executer.lockedFighter instanceof ScenePlayer;
};

/** Whether the link of a task only opens a window. */
const opensWindow = (link: string): boolean => link.startsWith(EnumPlayerAction.operate);

/** Whether the player does nothing. A companion who heals him lets his figure cast a skill: that doesn't count. */
const isInactive = (): boolean => {
  const isCasting = BaseSceneManager.myPlayer?.getStateInput() === StateInputType.magic;
  return isIdle() || (isCasting && ActExecuter.ins().goal.isEmpty);
};

/**
 * Continues the main task automatically: some seconds after it has begun, or when the player has done nothing for a
 * while. src/play/auto/README.md says what delays it.
 */
export class MainTaskManager extends BaseClass {
  /** If the player does nothing for this number of milliseconds, he counts as idle. */
  static readonly AWAKE_TIME = 15_000;

  /** Name of a computer player who fights against the same world boss as the player, during a main task. */
  readonly playName = '独孤夜';
  /** Name of the player who gets the drops of the world boss at the moment; '' for nobody. */
  OwnerName = '';
  /** If true, tasks never continue automatically. Game masters (the game's staff) can set this. */
  GMAutoTask = false;
  /**
   * Id of a task whose monsters are all dead; null for none. After the player has picked up all drops, a guide shows
   * him the way back to the city.
   */
  taskGuideId: number | null = null;

  /** State of the task that the player is doing now; 0 if he does something else. */
  private followedState = 0;
  /** The map with the target of this task, while the player is on his way there; 0 if it is on his own map. */
  private followedMap = 0;
  private currentId = 0;
  /** Id of the last task for which the player was shown where to click; 0 for none. */
  private remindedId = 0;
  /** The task continues automatically after this number of milliseconds; 0 if it never does. */
  private _autoTaskTime = 0;
  /** The link that is followed to continue the task. */
  private _autoTaskLink = '';
  /** The link that takes the player to the task's target if he can't walk there. */
  private _autoJump = '';
  /** Whether the player has closed the welcome window. */
  private _isWelcom = false;
  /** Whether the timer runs that continues the task. */
  private _isWaitintgAuto = false;
  /** Whether the task waits until the player has left a place that it must not take him out of. */
  private isKeptByPlace = false;
  /** Whether the player has beaten a boss while the task waited. */
  private hasBeatenBoss = false;
  /**
   * Whether the player's present idle time was already used to continue the task. Set to false when he does
   * something.
   */
  private _awaked = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(SceneEvent.LOADING, this, this.onMapLoading);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.awakeAutoTask);
    bus.register(SceneObjEvent.DEAD_MONSTER, this, this.onDeath);
    bus.register(MyselfEvent.DOUBLE_CLICK, this, this.cancel);
    lead.begun.add((_goesAway, goesOn) => this.onBegun(goesOn));
    bus.register(MyselfEvent.ITEM_NO_PICK, this, this.onPickedUp);
    bus.register(SceneObjEvent.ME_FORCE_MOVE, this, this.onPlaced);
    bus.register(operationEvents.GET_REVIVE, this, this.onRevived);
    bus.register(TaskEvent.TASK_CAN_SUBMIT, this, this.onSubmittable);
    TargetSelectManager.fighterClicked.add((fighter) => this.onFighterClicked(fighter));
    TaskService.ins().currentTask.add((payload) => this.parseTask(payload));
    // The player has reached an NPC: his way there is over, and a later death doesn't begin it again.
    TaskTraceModel.ins().visited.add(() => {
      this.followedState = 0;
    });
  }

  /** Id of the NPC above whom the mark of the main task is shown; 0 for none. */
  get currTagNpdId(): number {
    return TaskTraceModel.ins().currTagNpdId;
  }

  /** Id of the main task. 0 before the server has sent the tasks, -1 if there is no main task. */
  get taskId(): number {
    return this.currentId;
  }

  /**
   * Sets the main task, and starts the timer that continues it. For the first task after the login, the timer starts
   * only if the player has closed the welcome window.
   */
  set taskId(id: number) {
    if (id === this.currentId) return;
    // The player has nothing left to do for the last task. If he is on his way to a side task, he walks on.
    if (this.isUnderWay) this.endFollowedTask();
    this.stopWaiting();
    const isNext = this.currentId > 0;
    const mayContinue = isNext || this._isWelcom;
    // The player may have come to this map for something else. The next task makes that unimportant.
    if (isNext) journey.findPurpose();
    this.currentId = id;
    this.readAction();
    if (mayContinue) this.autoDoMainTask(true);
    this.restartIdleTime();
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE, [id]);
  }

  /** Called when the player has closed the welcome window. */
  onWelComHide(): void {
    this._isWelcom = true;
    this.autoDoMainTask(true);
    this.awakeAutoTask();
  }

  /** Called when the player has started or stopped doing something. Measures how long he is idle. */
  awakeAutoTask(): void {
    // 挂机 against any monster counts as idle time.
    const isResting = OnHookManager.ins().isAimless || (isInactive() && !this.isWaitingForBoss);
    if (!isResting || !this.hasPlanForIdleTime) {
      this.forgetIdleTime();
      return;
    }
    if (this._awaked) return;
    this._awaked = true;
    TimerManager.once(MainTaskManager.AWAKE_TIME, this, this.onIdle);
  }

  /** The player has followed the link of a task. If it only opens a window, he still does the task that he did before. */
  onFollowed({ taskState, links = '' }: Pick<TaskRow, 'taskState'> & Partial<Pick<TaskRow, 'links'>>): void {
    this.stopWaiting();
    if (!opensWindow(links)) {
      this.followedState = taskState;
      this.followedMap = journey.goal;
    }
    if (this.isUnderWay) journey.findPurpose();
  }

  /** Starts the timer that continues the task. If `start` is false, stops it. */
  autoDoMainTask(start: boolean): void {
    if (!start) {
      this.cancel();
    } else if (this._autoTaskTime > 0 && this._autoTaskLink) {
      TimerManager.once(this._autoTaskTime, this, this.onDelayOver);
      this._isWaitintgAuto = true;
    }
  }

  /** Whether the timer runs that continues the task. */
  get isWaiting(): boolean {
    return this._isWaitintgAuto;
  }

  /** Reads the main task that the server has sent, and marks the NPC whom the player must visit for it. */
  parseTask(payload: GameByteArray): void {
    const [first] = parseList(payload.readUTFString()) ?? [];
    const { id, type } = (first ?? {}) as { id?: unknown; type?: unknown };
    // The server's field names are misleading: `id` is the task's type, and `type` is its state.
    const row = TaskTraceModel.ins().getTaskVo(Number(id), Number(type));
    if (!row) return;
    TaskTraceModel.ins().currTagNpdId = row.tagNpcId;
    Observer.ins().notify(TaskEvent.TASK_NPC_ID_EFFECT, [row.tagNpcId]);
    const [delay = 0, window = 0] = row.timerFun;
    if (window > 0) TimerManager.once(delay, this, this.closeWindow, [window]);
  }

  isTransferTips(state: number): boolean {
    return conditions.isTransferTips(state);
  }

  /**
   * Takes the player to the target of a task. He walks if it is near; otherwise the server moves him. `fields` are
   * the parts of a link: map, cell x, cell y, kind of target, id of the NPC, and a number for the server. The last
   * two may be missing. `jump` is a link that is used if he can't walk there.
   */
  reachTarget(fields: readonly string[], jump = ''): void {
    const [scene, x, y, kind, npc = 0] = fields.map(Number);
    // The cell 1, 1 isn't a real position. It means that the player can fight anywhere on the map.
    const isAnywhere = kind === Target.Monsters && x === 1 && y === 1;
    const action = isAnywhere ? EnumPlayerAction.AUTO_RAND_KILL_MONSTER : ACTIONS[kind];
    const target = kind === Target.Npc ? npc : 0;
    const begin = () => {
      if (action) ActMyseflManager.ins().executeAction(action, scene, x, y, target, 0, null, { jump });
    };
    const canWalk =
      scene === GConst.curSceneId &&
      (isAnywhere || ZelMapUtil.getDistance(BaseSceneManager.myPlayer.logicPos, { x, y }) < WALK_CELLS);
    if (action && canWalk) {
      begin();
      return;
    }
    const [toScene, toX, toY, toKind, npcText = '0', extra = '0'] = fields;
    const travel = () => TaskService.ins().travelToTarget(toScene, toX, toY, toKind, npcText, extra);
    // On his arrival, the player still does this task.
    const onArrival = () => ActMyseflManager.ins().automatically(begin);
    journey.travelTo({ map: scene, travel, onArrival });
  }

  getConditionDesc(row: TaskRow): string {
    return conditions.getConditionDesc(row);
  }

  isConditionCanDo(row: TaskRow): boolean {
    return conditions.isConditionCanDo(row);
  }

  getConditionType(row: TaskRow, kind: conditions.ConditionKind): boolean {
    return conditions.getConditionType(row, kind);
  }

  /** Whether the player must kill a world boss (a monster that all players fight together) for this task. */
  isWorldBossTask(task: number): boolean {
    return WorldBossModel.ins().getWorldBossData(task) !== undefined;
  }

  /** Whether the player is on the map with the world boss of his main task. */
  isWorldBossMap(): boolean {
    return WorldBossModel.ins().getWorldBossData(this.currentId)?.mapId === GConst.curSceneId;
  }

  private get row(): TaskRow | undefined {
    return TaskTraceModel.ins().getTaskVoById(this.currentId);
  }

  /** Whether the player is doing his main task, or is on his way to its target. Some tasks only open a window. */
  private get isUnderWay(): boolean {
    const isFollowed = this.followedState !== 0 && this.followedState === this.row?.taskState;
    return isFollowed && !opensWindow(this._autoTaskLink);
  }

  /** Whether the task is finished, and the player must click it to get the reward. */
  private get isDone(): boolean {
    const { submitTask } = TaskTraceModel.ins();
    return this.row !== undefined && submitTask.includes(this.row.taskState);
  }

  /** Whether something else comes first now. The task continues soon after that. */
  private get isHeldUp(): boolean {
    const isOnWay = ActExecuter.ins().isBound && !isIdle();
    const isDead = BaseSceneManager.myPlayer.isDead();
    return (
      isDead ||
      isOnWay ||
      isFightingPlayer() ||
      isOccupied() ||
      (this.waitsForBosses && OnHookManager.ins().isFightingBoss) ||
      !this.maySetOut
    );
  }

  /**
   * Whether the task waits while the player fights against a boss. When he has beaten one, it doesn't wait for the next ones
   * that 挂机 finds by itself.
   */
  private get waitsForBosses(): boolean {
    return !this.hasBeatenBoss || !OnHookManager.ins().isAimless;
  }

  /**
   * Whether the player's place allows that the task continues. It does if the target is on this map, or if the player may
   * leave the map. Never while he escorts a cart.
   */
  private get maySetOut(): boolean {
    if (EscortModel.ins().isYaBiaoing()) return false;
    return this.isOnTaskMap || canLeaveForTask();
  }

  /** Whether the target of the task is on the player's map. */
  private get isOnTaskMap(): boolean {
    const [, scene, , , npc] = this._autoTaskLink.split(',').map(Number);
    return (scene || ConfigData.ins().CreatureNpc[npc]?.map) === GConst.curSceneId;
  }

  /**
   * Whether the player wants to fight here, and not to continue his task. If he has come to the map of his task, he wants
   * to fight only if he has turned 挂机 on himself. If he follows his task during 挂机, he wants to continue it.
   */
  private get prefersFight(): boolean {
    const { isWanted, isSwitchedOn } = OnHookManager.ins();
    return isWanted && !this.isUnderWay && (isSwitchedOn || !this.isOnTaskMap);
  }

  /**
   * Whether the player fights for one certain boss, during 挂机 or for a side task. If the boss is dead, he stands there
   * until it comes back.
   */
  private get isWaitingForBoss(): boolean {
    const { isForBoss, isRunning } = OnHookManager.ins();
    const isDoingSideTask = this.followedState !== 0 && !this.isUnderWay;
    return isForBoss && (isRunning || isDoingSideTask);
  }

  /** Reads from the table when the task continues automatically, and with which link. */
  private readAction(): void {
    const { taskAction, jump } = this.row ?? {};
    const [delay, ...link] = (taskAction || '0').split('|');
    this._autoTaskTime = Number(delay) || 0;
    this._autoTaskLink = link.join('|');
    this._autoJump = taskAction ? jump || '' : '';
  }

  /** Whether the task continues without a click of the player. */
  private get needsNoClick(): boolean {
    const { row } = this;
    if (!row?.Automatictask || this.isDone) return false;
    return this.isConditionCanDo(row);
  }

  /**
   * Whether something happens when the player is idle: the task continues, or he is shown where to click. New players are
   * shown this each time, also while they prefer to fight; others once for each task.
   */
  private get hasPlanForIdleTime(): boolean {
    const { level } = RoleModel.ins().info;
    // The level is 0 until the server has sent the player's data.
    if (!this.row || level === 0) return false;
    const isNew = level < NEWCOMER_LEVEL;
    if (this.prefersFight) return isNew && !this.needsNoClick;
    return this.needsNoClick || isNew || this.remindedId !== this.currentId;
  }

  private forgetIdleTime(): void {
    this._awaked = false;
    TimerManager.clear(this, this.onIdle);
  }

  /** Starts to measure the idle time again, so that the time until now doesn't count. */
  private restartIdleTime(): void {
    this.forgetIdleTime();
    this.awakeAutoTask();
  }

  /** Stops the timer that continues the task. The idle time begins again, so that the task can continue after it. */
  private stopWaiting(): void {
    TimerManager.clear(this, this.onDelayOver);
    this._isWaitintgAuto = false;
    this.isKeptByPlace = false;
    this.hasBeatenBoss = false;
    this.restartIdleTime();
  }

  /** The player does something else than a task: forgets the task that he has followed, too. */
  private cancel(): void {
    this.followedState = 0;
    this.stopWaiting();
  }

  private onMapLoading(): void {
    const { isKeptByPlace } = this;
    this.stopWaiting();
    if (isKeptByPlace) this.autoDoMainTask(true);
    // The way to the target of the task may lead over several maps.
    if (journey.goal === 0) this.followedState = 0;
    this.forgetIdleTime();
    this.taskGuideId = null;
  }

  /**
   * The player himself has started to walk or attack. If an automatic fight goes on after that, he still does the task that
   * it is for, and the next task still continues. If he only `goesOn` with his journey, he still does the task for which he
   * travels.
   */
  private onBegun(goesOn = false): void {
    if (OnHookManager.ins().isHolding) this.restartIdleTime();
    else if (goesOn) this.stopWaiting();
    else this.cancel();
  }

  /** The player has clicked somebody. If it is a boss, he wants to fight against it himself, so the task waits again. */
  private onFighterClicked(fighter: SceneFightAvatar): void {
    if (fighter instanceof Monster && fighter.info?.isBoss) this.hasBeatenBoss = false;
  }

  /**
   * A monster has died. If it was a boss that the player attacked, the delay begins again, so that he can pick up the
   * drops.
   */
  private onDeath(id: number): void {
    const executer = ActExecuter.ins();
    const isOwnTarget = executer.isAttackAction() && executer.goal.targetId === id;
    const isBoss = BaseSceneManager.assets.getMonster(id)?.info?.isBoss;
    if (!isBoss || !isOwnTarget || !this.isWaiting || !this.waitsForBosses) return;
    this.hasBeatenBoss = true;
    this.autoDoMainTask(true);
  }

  /** Some tasks are done, and the player must click them to get the rewards. */
  private onSubmittable(): void {
    if (TaskTraceModel.ins().submitTask.includes(this.followedState)) this.endFollowedTask();
    // Some main tasks end by themselves in a moment: only the others need a click.
    TimerManager.once(RETRY_MS, this, this.remindNewPlayer);
  }

  /**
   * The task that the player is doing is done: ends his fight for it, or his way to its monsters. Otherwise he would fight
   * there without an end.
   */
  private endFollowedTask(): void {
    this.followedState = 0;
    OnHookManager.ins().endTask();
    const executer = ActExecuter.ins();
    // If the monsters are on another map, he walks to a portal, and they are the goal of his journey.
    const isOnWayToMap = journey.goal !== 0 && journey.goal === this.followedMap;
    if (!isOnWayToMap && executer.goal.action !== ACTIONS[Target.Monsters]) return;
    journey.cancel();
    executer.clearQueueAndTarget();
  }

  /** Shows a new player where to click to hand in his main task. */
  private remindNewPlayer(): void {
    const { level } = RoleModel.ins().info;
    if (this.isDone && level > 0 && level < NEWCOMER_LEVEL) Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
  }

  /** The player has done nothing for `AWAKE_TIME` milliseconds. */
  private onIdle(): void {
    if (isOccupied()) TimerManager.once(MainTaskManager.AWAKE_TIME, this, this.onIdle);
    else if (this.needsNoClick) this.autoDoMainTask(true);
    else if (this.row) this.remind();
  }

  /** Shows the player where to click to continue. */
  private remind(): void {
    this.remindedId = this.currentId;
    Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
    this.restartIdleTime();
  }

  /** The timer that continues the task has ended. */
  private onDelayOver(): void {
    if (this.GMAutoTask || !this._autoTaskLink) return;
    this.isKeptByPlace = !this.maySetOut;
    const drops = ItemPickUpManager.ins();
    // If drops are left, the player picks them up first.
    const isBusy = this.isHeldUp || (drops.isDuringPick() && drops.autoOnHookPick());
    if (isBusy) TimerManager.once(RETRY_MS, this, this.onDelayOver);
    else this.doTask();
  }

  /** Continues the task, if its conditions hold. */
  private doTask(): void {
    this.stopWaiting();
    const { row } = this;
    if (!row || !this._autoTaskLink || this.isDone) return;
    const guide = TaskGuideManager.ins();
    if ((row.Automatictask && !this.isConditionCanDo(row)) || guide.isForceGuide()) return;
    if (this.isTransferTips(row.taskState)) {
      guide.showTransferTipsAlert();
      return;
    }
    Observer.ins().notify(MyselfEvent.TASK_AUTO_DO);
    // The task takes the player away from his journey, and from the NPC with whom he talks, unless it only opens a window.
    if (!opensWindow(this._autoTaskLink)) {
      journey.cancel();
      this.closeWindow(GConst.WINDOW_MODULE_NPC_TALK);
    }
    ActMyseflManager.ins().automatically(() => textLinks.follow(this._autoTaskLink, [], this._autoJump));
    this.onFollowed(row);
  }

  /**
   * The player was revived. If a task waits, its delay begins again, so that 挂机 resumes first if his death has interrupted
   * it.
   */
  private onRevived(): void {
    if (this.isWaiting) this.autoDoMainTask(true);
    else this.onPlaced();
  }

  /** The player was revived or moved by the server. If he was on his way to the task's target, he starts again. */
  private onPlaced(): void {
    if (this.isUnderWay && lead.type === null && ActExecuter.ins().goal.isEmpty) this.autoDoMainTask(true);
  }

  /** The player has picked up all drops of the killed monsters. */
  private onPickedUp(): void {
    if (TaskTraceModel.ins().taskState === HUNT_WITH_GUIDE) {
      const hasStartedGuide = TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre);
      if (hasStartedGuide) {
        // Stop the automatic fight here. Otherwise a later listener to this event would continue it.
        lead.stop.run();
        return;
      }
    }
    if (this.taskGuideId !== null) {
      Observer.ins().notify(GameEvent.GUIDE_ITEM_HUICHENG);
      this.taskGuideId = null;
    }
  }

  private closeWindow(window: number): void {
    WindowManager.ins().closeWindow(window);
  }
}
