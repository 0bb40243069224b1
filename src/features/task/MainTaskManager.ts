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
import * as conditions from './conditions';
import { GuideTypeEnum } from './guide/guideTables';
import { TaskGuideManager } from './guide/TaskGuideManager';
import { mayBeLedAway } from './mayBeLedAway';
import { TaskService } from './TaskService';

/** Below this level whoever stands idle is shown where his task goes on. */
const KNOWS_TASKS = 20;
/** A run that is due asks so often whether the player still reads. */
const AGAIN_MS = 1000;
/** Nearer than this many cells the player walks; from farther away the server takes it there. */
const WALKED = 5;
/** In this state of the task what has been picked up leads on to a guide. */
const GUIDED = 70;
enum Target {
  Monsters = 1,
  Npc = 2,
}

/** Lets the current main task run by itself: soon after it has come, and when the player has stood idle. */
export class MainTaskManager extends BaseClass {
  static readonly AWAKE_TIME = 15_000;

  /** The boss of the scripted task, and the rival who wants it too. */
  readonly playName = '独孤夜';
  OwnerName = '';
  /** Keeps tasks from running by themselves, for game masters. */
  GMAutoTask = false;
  /** A count that was reached; the way home is shown when everything is picked up. */
  taskGuideId: number | null = null;
  /** The player has set out for the task, and for nothing else since. */
  isUnderWay = false;

  private currentId = 0;
  private _autoTaskTime = 0;
  private _autoTaskLink = '';
  private _autoJump = '';
  private _isWelcom = false;
  private _isWaitintgAuto = false;
  /** The run was due while things were being picked up. */
  private doDelayHasItem = false;
  /** The player came to rest, and nothing has moved it since. */
  private _awaked = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(SceneEvent.LOADING, this, () => {
      this.cancel();
      // On the next map he comes to rest anew, and nothing is left of the hunt from which a guide leads home.
      this._awaked = false;
      this.taskGuideId = null;
    });
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, () => {
      if (lead.isRunning) this.cancel();
    });
    bus.register(MyselfEvent.DOUBLE_CLICK, this, this.cancel);
    lead.begun.add(() => this.cancel());
    bus.register(MyselfEvent.ITEM_NO_PICK, this, this.onPickedUp);
    bus.register(SceneObjEvent.ME_FORCE_MOVE, this, this.onPlaced);
    bus.register(operationEvents.GET_REVIVE, this, this.onPlaced);
    bus.register(TaskEvent.TASK_CAN_SUBMIT, this, this.onSubmittable);
    TaskService.ins().currentTask.add((payload) => this.parseTask(payload));
  }

  /** Who bears the mark of the task. */
  get currTagNpdId(): number {
    return TaskTraceModel.ins().currTagNpdId;
  }

  get taskId(): number {
    return this.currentId;
  }

  /** The first task after the entry waits for the welcome window, or until the player stands idle. */
  set taskId(id: number) {
    if (id === this.currentId) return;
    this.cancel();
    const mayRun = this.currentId > 0 || this._isWelcom;
    this.currentId = id;
    const { taskAction, jump } = this.row ?? {};
    const [delay, ...link] = (taskAction || '0').split('|');
    this._autoTaskTime = Number(delay) || 0;
    this._autoTaskLink = link.join('|');
    this._autoJump = taskAction ? jump || '' : '';
    if (mayRun && id !== 0) {
      this.autoDoMainTask(true);
      if (!this.isWaiting) this.watch();
    }
    Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE, [id]);
  }

  /** The welcome window has closed. */
  onWelComHide(): void {
    this._isWelcom = true;
    this.autoDoMainTask(true);
    this.awakeAutoTask();
  }

  /** The own player has begun to do something else. */
  awakeAutoTask(): void {
    if (BaseSceneManager.myPlayer?.getStateInput() !== StateInputType.idle) {
      this._awaked = false;
      TimerManager.clear(this, this.onIdle);
      return;
    }
    const { row } = this;
    const { level } = RoleModel.ins().info;
    const isDue =
      !this._awaked && !OnHookManager.ins().isRunning && (row?.Automatictask || level < KNOWS_TASKS);
    if (!isDue || !row || level === 0 || !this.isConditionCanDo(row)) return;
    this._awaked = true;
    TimerManager.once(MainTaskManager.AWAKE_TIME, this, this.onIdle);
  }

  /** A task that waits for a click has come to whoever stands idle already. */
  private watch(): void {
    this._awaked = false;
    this.awakeAutoTask();
  }

  /** Arms the task's own run, or cancels it. */
  autoDoMainTask(start: boolean): void {
    if (!start) {
      this.cancel();
    } else if (this._autoTaskTime > 0 && this._autoTaskLink) {
      TimerManager.once(this._autoTaskTime, this, this.onDelayOver);
      this._isWaitintgAuto = true;
    }
  }

  /** A run is due and waits for its time. */
  get isWaiting(): boolean {
    return this._isWaitintgAuto;
  }

  /** Marks the townsperson of the task that the server calls the current one. */
  parseTask(payload: GameByteArray): void {
    const [first] = parseList(payload.readUTFString()) ?? [];
    const { id, type } = (first ?? {}) as { id?: unknown; type?: unknown };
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

  /** Reaches a task's target: on foot when it is near, else through the server. `jump` leads there at once. */
  reachTarget(fields: readonly string[], jump = ''): void {
    const [scene, x, y, kind, npc = 0] = fields.map(Number);
    const isOnTheSpot = kind === Target.Monsters && x === 1 && y === 1;
    const monsters = isOnTheSpot
      ? EnumPlayerAction.AUTO_RAND_KILL_MONSTER
      : EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT;
    const action = { [Target.Monsters]: monsters, [Target.Npc]: EnumPlayerAction.TEXTLINK_TRACE_NPC }[kind];
    const target = kind === Target.Npc ? npc : 0;
    const begin = () => {
      if (action) ActMyseflManager.ins().executeAction(action, scene, x, y, target, 0, null, { jump });
    };
    const isNear =
      isOnTheSpot || ZelMapUtil.getDistance(BaseSceneManager.myPlayer.logicPos, { x, y }) < WALKED;
    if (action && scene === GConst.curSceneId && isNear) {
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

  isWorldBossTask(task: number): boolean {
    return WorldBossModel.ins().getWorldBossData(task) !== undefined;
  }

  isWorldBossMap(): boolean {
    return WorldBossModel.ins().getWorldBossData(this.currentId)?.mapId === GConst.curSceneId;
  }

  private get row(): TaskRow | undefined {
    return TaskTraceModel.ins().getTaskVoById(this.currentId);
  }

  /** The task is on this map, or the player may be taken off it. */
  private get maySetOut(): boolean {
    const [, scene, , , npc] = this._autoTaskLink.split(',').map(Number);
    return (scene || ConfigData.ins().CreatureNpc[npc]?.map) === GConst.curSceneId || mayBeLedAway();
  }

  private cancel(): void {
    TimerManager.clear(this, this.onDelayOver);
    this.doDelayHasItem = this._isWaitintgAuto = this.isUnderWay = false;
  }

  /** The task is done, and its reward waits for a click. */
  private get isDone(): boolean {
    const { submitTask } = TaskTraceModel.ins();
    return this.row !== undefined && submitTask.includes(this.row.taskState);
  }

  private onSubmittable(): void {
    const { level } = RoleModel.ins().info;
    // The task's own fight ends with it. An automatic fight that the player has switched on goes on.
    const isTaskFight = lead.type === OnHookType.TASK && !lead.isRunning;
    if (this.isUnderWay && this.isDone && isTaskFight) lead.stop.run();
    if (level > 0 && level < KNOWS_TASKS && this.isDone) Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
  }

  /** Whoever reads in a window isn't idle. */
  private onIdle(): void {
    if (isReading()) TimerManager.once(MainTaskManager.AWAKE_TIME, this, this.onIdle);
    else if (this.row?.Automatictask && !this.isDone) this.autoDoMainTask(true);
    else if (this.row) Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
  }

  private onDelayOver(): void {
    if (this.GMAutoTask || !this._autoTaskLink) return;
    // Whoever reads, or is on his way, has something else in mind.
    const isBusy = isReading() || (ActExecuter.ins().isBound && !isIdle());
    if (isBusy || !this.maySetOut) TimerManager.once(AGAIN_MS, this, this.onDelayOver);
    else if (ItemPickUpManager.ins().isDuringPick()) this.doDelayHasItem = true;
    else this.doTask();
  }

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

  /** A scroll that saves the player also ends its way, as death does: it sets out again. */
  private onPlaced(): void {
    if (this.isUnderWay && lead.type === null && ActExecuter.ins().goal.isEmpty) this.autoDoMainTask(true);
  }

  private onPickedUp(): void {
    if (TaskTraceModel.ins().taskState === GUIDED && TaskGuideManager.ins().getGuide(GuideTypeEnum.getPre)) {
      // Heard before the hunt goes on.
      lead.stop.run();
      return;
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
