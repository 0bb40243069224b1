import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { GuideWinVo } from '../../../core/records/GuideWinVo';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { DisplayNode } from '../../../engine';
import { UI_GuideArrowView } from '../../../gen/Common1';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { arrows } from '../../../ui/guide/FreeArrows';
import type { GuideArrow } from '../../../ui/guide/GuideArrow';
import { holdPopUps, type Shown, whenCalm } from '../../../ui/whenCalm';
import { canLeaveForTask } from '../canLeaveForTask';
import { isConditionCanDo } from '../conditions';
import { findTarget, GuideArrowView, isCovered } from './GuideArrowView';
import { GuideIDEnum, type GuideRow, type GuideStepRow, GuideTypeEnum } from './guideTables';
import { TaskTransferTips } from './TaskTransferTips';

/**
 * Guides that point at an icon of the main window, and then at a tab in the window that opens. `subIdx` contains the
 * tab for each window in `winIds`.
 */
const WINDOW_GUIDES = [
  { taskState: 200, winIds: [GConst.WINDOW_MODULE_ACT, GConst.WINDOW_HUANGSHENG_DRAW], subIdx: [0, 0] },
  { taskState: 320, winIds: [GConst.WINDOW_MODULE_FIGHT_PANE, GConst.WINDOW_HUANGSHENG], subIdx: [0, 1] },
  { taskState: 150, winIds: [GConst.WINDOW_MODULE_FIGHT_PANE, GConst.WINDOW_HUANGSHENG], subIdx: [0, 1] },
  { taskState: 330, winIds: [GConst.WINDOW_MODULE_FIGHT_PANE, GConst.WINDOW_HUANGSHENG], subIdx: [0, 3] },
];

// The next constants are states of main tasks that need special treatment.
/** The player must kill monsters in another place. */
const HUNT = 210;
/** The player must claim the reward of a bounty. The window of the companions may still be open from the last task. */
const BOUNTY = 240;
/** The player must kill a boss who drops special ("branded") equipment. */
const BRANDED_HUNT = 321;

/** When the player arrives on one of these maps, the guide for the way back to the city ends. */
const HOME_MAPS: readonly number[] = [GConst.SCENE_MAIN_CITY, 815];
/** Frames to wait between the guide for the way back to the city and the next guide. */
const NEXT_GUIDE_FRAMES = 10;

/** Runs the guides. An arrow shows the player which button to click next. */
export class TaskGuideManager extends BaseClass implements Shown {
  /** Id of the current guide. If none is running, the id of the last one. */
  mGuideId = 0;
  /** Index of the current step. */
  mStepIndex = 0;
  /** Whether a window shows the player a new item. Most steps wait until it is closed. */
  isNewsAlert = false;
  /** Whether a window presents the first companion, or will do so in a moment. All steps wait until it is closed. */
  isPreviewDue = false;

  /** Ids of the current guide's steps. */
  private stepArr: readonly number[] = [];
  /** Id of the guide that is waiting, for example until a window is closed; 0 for none. */
  private goOnId = 0;
  /** Index of the step that is waiting. */
  private goOnstep = 0;
  private _singleArrowView: GuideArrowView | null = null;
  private popTips: TaskTransferTips | null = null;
  /** Guides for windows that haven't started yet. The key is the state of their main task. */
  private readonly _mapTask = new Map<number, GuideWinVo>();
  /** The running guide for a window; null for none. */
  private _currGuide: GuideWinVo | null = null;
  /** The guides for main tasks. The key is `type_taskState`. */
  private byTask: Map<string, GuideRow> | null = null;
  /** Whether a step will be shown in a moment. */
  private isAboutToShow = false;

  /** Whether the window that presents the first companion is open. */
  get isGetPreView(): boolean {
    return TaskTraceModel.ins().isGetPreView;
  }

  start(): void {
    for (const guide of WINDOW_GUIDES)
      this._mapTask.set(guide.taskState, Object.assign(new GuideWinVo(), guide));
    Observer.ins().register(TaskEvent.MAIN_TASK_CHANGE, this, this.onTask);
    Observer.ins().register(GameEvent.GUIDE_UPDATA_NEXT_SETP, this, this.nextGuild);
    const { taskId } = TaskTraceModel.ins();
    if (taskId > 0) this.onTask(taskId);
  }

  /**
   * Starts the main task's guide of this type, and returns whether there is one. If `show` is false, only returns the
   * answer.
   */
  getGuide(type: GuideTypeEnum, show = true): boolean {
    if (type === GuideTypeEnum.onclicktask) this.onCloseHander();
    const model = TaskTraceModel.ins();
    const row = model.getTaskVoById(model.taskId);
    if (!row) return false;
    const { taskState } = row;
    if (type === GuideTypeEnum.newtask && !this.prepareNewTask(taskState)) return false;
    // The player is already at the place to which the guide would lead him.
    const isThere = taskState === BRANDED_HUNT && GConst.curSceneId === GConst.PERSON_YAOSHUANG_BOSS;
    if (type === GuideTypeEnum.onclicktask && isThere) return false;
    const guide = this.findGuide(type, taskState);
    if (!guide || this.mStepIndex > 0) return false;
    if (show) this.showGuideId(guide.id);
    return true;
  }

  /**
   * Shows a step of a guide. When the player clicks the target, the next step follows. With `immediate`, the step is
   * shown without a delay, and no windows are opened or closed for it.
   */
  showGuideId(id: number, step = 0, immediate = false): void {
    const guide = ConfigData.ins().Guide[id];
    if (!guide) return;
    // Cancel a step of the last guide that would be shown in a moment.
    this.stopShowing();
    this.mGuideId = id;
    this.mStepIndex = step;
    this.stepArr = guide.setp;
    const row = this.getStep(step);
    if (!row) return;
    if (this.mustWait(row)) {
      this.continueLater(id, step);
      return;
    }
    if (!immediate) {
      const isWindowReady = this.prepareWindow(row, step);
      if (!isWindowReady) return;
    }
    this.forgetWaitingStep();
    const view = this.getArrowView();
    view.isNewGuide = true;
    view.mStep = row;
    this.isAboutToShow = true;
    holdPopUps(this);
    TimerManager.once(immediate ? 1 : row.showTime || 1, this, this.showStep, [id, step]);
  }

  /** The player has clicked the target: shows the next step of the guide, or ends the guide after its last step. */
  nextGuild(id: number): void {
    if (id === GuideIDEnum.huichengitem) {
      const isHome = this.mGuideId === id && HOME_MAPS.includes(GConst.curSceneId);
      this.onCloseHander();
      if (isHome) TimerManager.frameOnce(NEXT_GUIDE_FRAMES, this, this.startTaskGuide);
      return;
    }
    if (id !== this.mGuideId) return;
    this.mStepIndex++;
    if (this.getStep(this.mStepIndex)) this.showGuideId(id, this.mStepIndex);
    else this.onCloseHander();
  }

  /** A window has opened. If a step is waiting for this window, shows the step. */
  openWinNextGuild(window: number): void {
    const waitingStep = ConfigData.ins().Guide[this.goOnId]?.setp[this.goOnstep] ?? 0;
    const row = ConfigData.ins().GuideSetp[waitingStep];
    if (this.goOnId > 0 && row?.winid === window) this.showGuideId(this.goOnId, this.goOnstep, true);
  }

  /** Shows the waiting step when the player has closed his windows. */
  resume(): void {
    if (this.goOnId > 0) this.whenCalm(this, () => this.showWaitingStep());
  }

  /** Calls `begin`, which starts a guide, when the player has closed his windows. */
  whenCalm(owner: object, begin: () => void): void {
    const show = () => {
      begin();
      return this;
    };
    whenCalm({ owner, view: UI_GuideArrowView, show, besideFights: true });
  }

  /** Whether a step is on the screen, or will be in a moment. False while the guide is waiting for something. */
  get isShowing(): boolean {
    return this.isAboutToShow || this.isBlockingPlayer;
  }

  hideImmediately(): void {
    this.onCloseHander();
  }

  /** Ends the current guide, even if it is waiting. */
  onCloseHander(): void {
    this.forgetWaitingStep();
    this.mStepIndex = 0;
    this.stepArr = [];
    this.stopShowing();
  }

  /**
   * Whether something blocks the player until he has finished it: a step of a guide, the countdown before he is
   * moved, or the window that presents a companion.
   */
  isForceGuide(): boolean {
    return this.isBlockingPlayer || this.isGetPreView;
  }

  private get isBlockingPlayer(): boolean {
    return (this._singleArrowView?.isShowing || this.popTips?.isShowing) ?? false;
  }

  /** Opens a window with a countdown. When it ends, the main task moves the player to another place. */
  showTransferTipsAlert(): void {
    this.popTips ??= new TaskTransferTips();
    this.popTips.show();
  }

  /** Shows an arrow beside a button, without a guide. See `arrows.show` for the arguments. */
  showGuide(
    target: DisplayNode | null | undefined,
    direction: number = Direction.left,
    text = '',
    dx = 0,
    dy = 0,
    single = true,
  ): GuideArrow | null {
    return arrows.show(target, direction, text, dx, dy, single);
  }

  /** Removes the arrow beside a button. */
  stopGuide(target: DisplayNode): void {
    arrows.stop(target);
  }

  /** Returns the running guide if it points at this window. */
  getGuideByWinId(window: number): GuideWinVo | null {
    return this._currGuide?.hasWin(window) ? this._currGuide : null;
  }

  /** Returns the running guide if it points at this tab of the window. With tab 0, any tab is right. */
  getGuideBySubIdx(window: number, tab = 0): GuideWinVo | null {
    const guide = this.getGuideByWinId(window);
    if (!guide || tab <= 0) return guide;
    return guide.getSubIdx(window) === tab ? guide : null;
  }

  clearCurrData(): void {
    this._currGuide = null;
  }

  /** Starts the guide of a new main task. */
  private onTask(id = 0): void {
    const row = TaskTraceModel.ins().getTaskVoById(id);
    if (!row) return;
    if (this.isOutdated(row)) this.onCloseHander();
    const hasRoleData = RoleModel.ins().info.level > 0;
    if (row.Automatictask && hasRoleData && !isConditionCanDo(row)) return;
    this._currGuide = this._mapTask.get(row.taskState) ?? null;
    if (!this._currGuide) return;
    this._mapTask.delete(row.taskState);
    Observer.ins().notify(GameEvent.GUIDE_NEW_COME, [this._currGuide]);
  }

  /** Whether the running guide belongs to an earlier main task. */
  private isOutdated({ taskState }: TaskRow): boolean {
    const id = this.goOnId || this.mGuideId;
    if (id === GuideIDEnum.taskReward) return true;
    const guidedState = ConfigData.ins().Guide[id]?.taskState ?? 0;
    return guidedState > 0 && guidedState !== taskState;
  }

  /**
   * Does the special preparations for some tasks. Returns false if the task's guide must not start, because something
   * else is shown.
   */
  private prepareNewTask(taskState: number): boolean {
    if (GConst.curSceneId === GConst.HERO_COPY_BOSS) return false;
    if (taskState === HUNT && !this.popTips) {
      if (canLeaveForTask()) this.showTransferTipsAlert();
      return false;
    }
    if (taskState === BOUNTY) WindowManager.ins().closeWindow(GConst.WINDOW_HUANGSHENG);
    if (TaskTraceModel.ins().submitTask.includes(taskState)) {
      this.showGuideId(GuideIDEnum.taskReward);
      return false;
    }
    return true;
  }

  private startTaskGuide(): void {
    this.whenCalm(this.getGuide, () => this.getGuide(GuideTypeEnum.newtask));
  }

  private findGuide(type: GuideTypeEnum, state: number): GuideRow | undefined {
    if (!this.byTask) {
      const rows = Object.values(ConfigData.ins().Guide).filter(({ taskState }) => taskState);
      // If a task has two guides, the one with the higher id is used.
      rows.sort((a, b) => a.id - b.id);
      this.byTask = new Map(rows.map((row) => [`${row.type}_${row.taskState}`, row]));
    }
    return this.byTask.get(`${type}_${state}`);
  }

  private getStep(index: number): GuideStepRow | undefined {
    return ConfigData.ins().GuideSetp[this.stepArr[index] ?? 0];
  }

  private getArrowView(): GuideArrowView {
    this._singleArrowView ??= new GuideArrowView(
      () => this.onCloseHander(),
      () => this.postpone(),
    );
    return this._singleArrowView;
  }

  /** Whether a step must wait, because a window shows the player a new item or his first companion. */
  private mustWait({ itemAlert }: GuideStepRow): boolean {
    return this.isPreviewDue || (this.isNewsAlert && !itemAlert);
  }

  /** Stores a step that can't be shown now, so that it is shown later. */
  private continueLater(id: number, step: number): void {
    this.goOnId = id;
    this.goOnstep = step;
  }

  private forgetWaitingStep(): void {
    this.continueLater(0, 0);
  }

  private showWaitingStep(): void {
    if (this.goOnId > 0) this.showGuideId(this.goOnId, this.goOnstep);
  }

  /**
   * Opens the window in which the step's target is. If the target is in the main window, closes all other windows.
   * Returns false if the window isn't open yet; `openWinNextGuild` then shows the step.
   */
  private prepareWindow({ winid }: GuideStepRow, step: number): boolean {
    if (!winid) {
      ViewOpenManager.ins().guideCloseWin(0);
      return true;
    }
    const previousStep = step > 0 ? this.getStep(step - 1) : undefined;
    if (!previousStep || previousStep.winid === winid || WindowManager.ins().isShow(winid)) return true;
    // Store the step before the window opens, because opening may call `openWinNextGuild` immediately.
    this.continueLater(this.mGuideId, step);
    WindowManager.ins().openWindow(winid);
    return false;
  }

  /**
   * Hides the current step, because a window covers its target. It is shown again when the player has closed his
   * windows.
   */
  private postpone(): void {
    this.stopShowing();
    this.continueLater(this.mGuideId, this.mStepIndex);
    this.resume();
  }

  private stopShowing(): void {
    this.isAboutToShow = false;
    TimerManager.clear(this, this.showStep);
    this._singleArrowView?.hideImmediately();
  }

  /** Called when the delay before a step has ended. */
  private showStep(id: number, step: number): void {
    this.isAboutToShow = false;
    const view = this._singleArrowView;
    const row = this.getStep(step);
    if (!view || !row) return;
    const target = findTarget(row);
    if (this.mustWait(row) || !target) {
      this.continueLater(id, step);
      return;
    }
    if (isCovered(target)) {
      this.postpone();
      return;
    }
    view.mGuideId = id;
    view.show();
    view.setArrowData(id, row);
  }
}
