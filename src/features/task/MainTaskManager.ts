import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { parseList } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { textLinks } from '../../core/textLinks';
import { WindowManager } from '../../core/windows/WindowManager';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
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
import { isReading } from '../../ui/whenCalm';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead, OnHookType } from '../../world/lead';
import { canLeaveForTask } from './canLeaveForTask';
import * as conditions from './conditions';
import { GuideTypeEnum } from './guide/guideTables';
import { TaskGuideManager } from './guide/TaskGuideManager';
import { TaskService } from './TaskService';

/** Players below this level are shown how to continue their main task. */
const NEWCOMER_LEVEL = 20;
/** Milliseconds until the next attempt, when the player was busy as the task wanted to continue. */
const RETRY_MS = 1000;
/** The player walks to a target that is less than this many cells away. The server moves him to others. */
const WALK_CELLS = 5;
/** State of the main task whose hunt ends with a guide, when all drops are picked up. */
const HUNT_WITH_GUIDE = 70;

/** Kinds of targets in links. */
enum Target {
  Monsters = 1,
  Npc = 2,
}

/** What the player does at a target, by its kind. */
const ACTIONS: Record<number, EnumPlayerAction | undefined> = {
  [Target.Monsters]: EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  [Target.Npc]: EnumPlayerAction.TEXTLINK_TRACE_NPC,
};

/**
 * Continues the main task automatically: some seconds after the player gets the task, or after he has been idle for a
 * while.
 */
export class MainTaskManager extends BaseClass {
  /** Milliseconds for which the player must be idle. */
  static readonly AWAKE_TIME = 15_000;

  /** Name of the computer player who fights for the world boss of a main task, too. */
  readonly playName = '独孤夜';
  /** Name of the player to whom the world boss of a main task belongs at the moment; empty for nobody. */
  OwnerName = '';
  /** Game masters set this to stop tasks from continuing automatically. */
  GMAutoTask = false;
  /**
   * The task whose monsters are all killed; null for none. When all drops are picked up, a guide shows the player how
   * to return to the city.
   */
  taskGuideId: number | null = null;
  /** Whether the player is on his way for the main task, and hasn't started anything else since. */
  isUnderWay = false;

  private currentId = 0;
  /** Milliseconds after which the task continues automatically; 0 if it never does. */
  private _autoTaskTime = 0;
  /** The link that continues the task. */
  private _autoTaskLink = '';
  /** The link that takes the player to the task if he can't walk. */
  private _autoJump = '';
  /** Whether the welcome window has been closed. */
  private _isWelcom = false;
  /** Whether the task will continue when `_autoTaskTime` is over. */
  private _isWaitintgAuto = false;
  /** Whether the time is over, but the player still picks up drops. */
  private doDelayHasItem = false;
  /** Whether `awakeAutoTask` has handled the present idle time. False again when the player does something. */
  private _awaked = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(SceneEvent.LOADING, this, this.onMapLoading);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.onAutomaticFight);
    bus.register(MyselfEvent.DOUBLE_CLICK, this, this.cancel);
    lead.begun.add(() => this.cancel());
    bus.register(MyselfEvent.ITEM_NO_PICK, this, this.onPickedUp);
    bus.register(SceneObjEvent.ME_FORCE_MOVE, this, this.onPlaced);
    bus.register(operationEvents.GET_REVIVE, this, this.onPlaced);
    bus.register(TaskEvent.TASK_CAN_SUBMIT, this, this.onSubmittable);
    TaskService.ins().currentTask.add((payload) => this.parseTask(payload));
  }

  /** Id of the NPC with the mark of the main task; 0 for none. */
  get currTagNpdId(): number {
    return TaskTraceModel.ins().currTagNpdId;
  }

  /** Id of the main task; 0 before the first list of tasks, -1 if the list has no main task. */
  get taskId(): number {
    return this.currentId;
  }

  /**
   * Starts the countdown after which the new task continues. The first task after the login has no countdown, unless
   * the player has closed the welcome window. It continues when the player has been idle.
   */
  set taskId(id: number) {
    if (id === this.currentId) return;
    this.cancel();
    const mayContinue = this.currentId > 0 || this._isWelcom;
    this.currentId = id;
    this.readAction();
    if (mayContinue && id !== 0) {
      this.autoDoMainTask(true);
      if (!this.isWaiting) this.restartIdleTime();
    }
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE, [id]);
  }

  /** The player has closed the welcome window. */
  onWelComHide(): void {
    this._isWelcom = true;
    this.autoDoMainTask(true);
    this.awakeAutoTask();
  }

  /** The player has begun or stopped doing something: starts or stops measuring his idle time. */
  awakeAutoTask(): void {
    if (!isIdle()) {
      this._awaked = false;
      TimerManager.clear(this, this.onIdle);
      return;
    }
    if (this._awaked || OnHookManager.ins().isRunning || !this.continuesAfterIdleTime()) return;
    this._awaked = true;
    TimerManager.once(MainTaskManager.AWAKE_TIME, this, this.onIdle);
  }

  /** Starts the countdown after which the task continues. If `start` is false, stops the countdown. */
  autoDoMainTask(start: boolean): void {
    if (!start) {
      this.cancel();
    } else if (this._autoTaskTime > 0 && this._autoTaskLink) {
      TimerManager.once(this._autoTaskTime, this, this.onDelayOver);
      this._isWaitintgAuto = true;
    }
  }

  /** Whether the task will continue automatically in some seconds. */
  get isWaiting(): boolean {
    return this._isWaitintgAuto;
  }

  /** Reads the main task that the server has sent, and marks the NPC to whom it leads. */
  parseTask(payload: GameByteArray): void {
    const [first] = parseList(payload.readUTFString()) ?? [];
    const { id, type } = (first ?? {}) as { id?: unknown; type?: unknown };
    // The server sends the task's type as `id` and its state as `type`.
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
   * Leads the player to the target of a task. He walks to a near target; for others the server moves him. `fields` come
   * from a link: map, cell x, cell y, kind of target, id of the NPC, and a number for the server. The last two can be
   * missing. `jump` is the link that takes the player there if he can't walk.
   */
  reachTarget(fields: readonly string[], jump = ''): void {
    const [scene, x, y, kind, npc = 0] = fields.map(Number);
    // The cell 1, 1 means that the player can fight wherever he stands on the map.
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
    journey.travelTo({ map: scene, travel, onArrival: begin });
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

  /** Whether the player has to kill a world boss for this task. */
  isWorldBossTask(task: number): boolean {
    return WorldBossModel.ins().getWorldBossData(task) !== undefined;
  }

  /** Whether the world boss of the main task lives on this map. */
  isWorldBossMap(): boolean {
    return WorldBossModel.ins().getWorldBossData(this.currentId)?.mapId === GConst.curSceneId;
  }

  private get row(): TaskRow | undefined {
    return TaskTraceModel.ins().getTaskVoById(this.currentId);
  }

  /** Whether the task can be handed in. Then the player has to click it. */
  private get isDone(): boolean {
    const { submitTask } = TaskTraceModel.ins();
    return this.row !== undefined && submitTask.includes(this.row.taskState);
  }

  /** Whether the task continues on this map, or may take the player to another one. */
  private get maySetOut(): boolean {
    const [, scene, , , npc] = this._autoTaskLink.split(',').map(Number);
    const taskMap = scene || ConfigData.ins().CreatureNpc[npc]?.map;
    return taskMap === GConst.curSceneId || canLeaveForTask();
  }

  /** Reads from the task's row when and how it continues. */
  private readAction(): void {
    const { taskAction, jump } = this.row ?? {};
    const [delay, ...link] = (taskAction || '0').split('|');
    this._autoTaskTime = Number(delay) || 0;
    this._autoTaskLink = link.join('|');
    this._autoJump = taskAction ? jump || '' : '';
  }

  /** Whether something happens after an idle time: the task continues, or a newcomer is shown where to click. */
  private continuesAfterIdleTime(): boolean {
    const { row } = this;
    const { level } = RoleModel.ins().info;
    // The level is 0 until the player's data have arrived.
    if (!row || level === 0) return false;
    const isWanted = Boolean(row.Automatictask) || level < NEWCOMER_LEVEL;
    return isWanted && this.isConditionCanDo(row);
  }

  /** Measures the idle time from now on: the player may have been idle before he got this task. */
  private restartIdleTime(): void {
    this._awaked = false;
    this.awakeAutoTask();
  }

  private cancel(): void {
    TimerManager.clear(this, this.onDelayOver);
    this.doDelayHasItem = false;
    this._isWaitintgAuto = false;
    this.isUnderWay = false;
  }

  private onMapLoading(): void {
    this.cancel();
    this._awaked = false;
    this.taskGuideId = null;
  }

  private onAutomaticFight(): void {
    if (lead.isRunning) this.cancel();
  }

  private onSubmittable(): void {
    if (!this.isDone) return;
    // End the fight for the task, but not an automatic fight that the player has switched on.
    const isTaskFight = lead.type === OnHookType.TASK && !lead.isRunning;
    if (this.isUnderWay && isTaskFight) lead.stop.run();
    const { level } = RoleModel.ins().info;
    if (level > 0 && level < NEWCOMER_LEVEL) Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
  }

  /** The player has been idle for `AWAKE_TIME`. */
  private onIdle(): void {
    // A player who reads in a window isn't idle.
    if (isReading()) TimerManager.once(MainTaskManager.AWAKE_TIME, this, this.onIdle);
    else if (this.row?.Automatictask && !this.isDone) this.autoDoMainTask(true);
    else if (this.row) Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
  }

  /** The time after which the task continues is over. */
  private onDelayOver(): void {
    if (this.GMAutoTask || !this._autoTaskLink) return;
    // Don't interrupt a player who is reading or doing something else; try again later.
    const isBusy = isReading() || (ActExecuter.ins().isBound && !isIdle());
    if (isBusy || !this.maySetOut) TimerManager.once(RETRY_MS, this, this.onDelayOver);
    else if (ItemPickUpManager.ins().isDuringPick()) this.doDelayHasItem = true;
    else this.doTask();
  }

  /** Continues the task, unless the player can't do it now. */
  private doTask(): void {
    this.cancel();
    const { row } = this;
    if (!row || !this._autoTaskLink || this.isDone || BaseSceneManager.myPlayer.isDead()) return;
    const guide = TaskGuideManager.ins();
    if ((row.Automatictask && !this.isConditionCanDo(row)) || guide.isForceGuide()) return;
    if (this.isTransferTips(row.taskState)) {
      guide.showTransferTipsAlert();
      return;
    }
    Observer.ins().notify(MyselfEvent.TASK_AUTO_DO);
    textLinks.follow(this._autoTaskLink, [], this._autoJump);
    this.isUnderWay = true;
  }

  /** The player was revived, or moved by the server. If this has ended his way to the task, he starts again. */
  private onPlaced(): void {
    if (this.isUnderWay && lead.type === null && ActExecuter.ins().goal.isEmpty) this.autoDoMainTask(true);
  }

  /** All drops are picked up. */
  private onPickedUp(): void {
    if (TaskTraceModel.ins().taskState === HUNT_WITH_GUIDE) {
      const hasStartedGuide = TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre);
      if (hasStartedGuide) {
        // This listener runs before the one that continues the automatic fight.
        lead.stop.run();
        return;
      }
    }
    if (this.taskGuideId !== null) {
      Observer.ins().notify(GameEvent.GUIDE_ITEM_HUICHENG);
      this.taskGuideId = null;
    } else if (this.doDelayHasItem) {
      this.onDelayOver();
    }
  }

  private closeWindow(window: number): void {
    WindowManager.ins().closeWindow(window);
  }
}
