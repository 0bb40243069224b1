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
import { GuideArrowView, isCovered, targetOf } from './GuideArrowView';
import { GuideIDEnum, type GuideRow, type GuideStepRow, GuideTypeEnum } from './guideTables';
import { TaskTransferTips } from './TaskTransferTips';

/** Task states for which icons of the main window are pointed at: windows, and a tab of each. */
const WINDOW_GUIDES: Record<number, [windows: number[], tabs: number[]]> = {
  200: [
    [GConst.WINDOW_MODULE_ACT, GConst.WINDOW_HUANGSHENG_DRAW],
    [0, 0],
  ],
  320: [
    [GConst.WINDOW_MODULE_FIGHT_PANE, GConst.WINDOW_HUANGSHENG],
    [0, 1],
  ],
  150: [
    [GConst.WINDOW_MODULE_FIGHT_PANE, GConst.WINDOW_HUANGSHENG],
    [0, 1],
  ],
  330: [
    [GConst.WINDOW_MODULE_FIGHT_PANE, GConst.WINDOW_HUANGSHENG],
    [0, 3],
  ],
};

const HUNT = 210;
const COMPANIONS = 240;
const BRANDED_HUNT = 321;
/** Where the way home ends. */
const HOMES: readonly number[] = [GConst.SCENE_MAIN_CITY, 815];
const NEXT_FRAMES = 10;

/** Leads the player through the interface, one click at a time. */
export class TaskGuideManager extends BaseClass implements Shown {
  /** Stays after the guide's end. */
  mGuideId = 0;
  mStepIndex = 0;
  /** A new item is being offered: most steps wait. */
  isNewsAlert = false;
  /** The first companion is about to be shown, or is on the screen: all steps wait. */
  isPreviewDue = false;

  private stepArr: readonly number[] = [];
  /** A step that waits for its window, its target or the end of the news. */
  private goOnId = 0;
  private goOnstep = 0;
  private _singleArrowView: GuideArrowView | null = null;
  private popTips: TaskTransferTips | null = null;
  private readonly _mapTask = new Map<number, GuideWinVo>();
  private _currGuide: GuideWinVo | null = null;
  private byTask: Map<string, GuideRow> | null = null;
  /** A step is about to show. */
  private isComing = false;

  /** The look at a later item is on the screen. */
  get isGetPreView(): boolean {
    return TaskTraceModel.ins().isGetPreView;
  }

  start(): void {
    for (const [state, [winIds, subIdx]] of Object.entries(WINDOW_GUIDES)) {
      const taskState = Number(state);
      this._mapTask.set(taskState, Object.assign(new GuideWinVo(), { taskState, winIds, subIdx }));
    }
    Observer.ins().register(TaskEvent.MAIN_TASK_CHANGE, this, this.onTask);
    Observer.ins().register(GameEvent.GUIDE_UPDATA_NEXT_SETP, this, this.nextGuild);
    const { taskId } = TaskTraceModel.ins();
    if (taskId > 0) this.onTask(taskId);
  }

  /** Whether the current task has a guide of that type; `show` starts it. */
  getGuide(type: GuideTypeEnum, show = true): boolean {
    if (type === GuideTypeEnum.onclicktask) this.onCloseHander();
    const model = TaskTraceModel.ins();
    const row = model.getTaskVoById(model.taskId);
    if (!row) return false;
    const { taskState } = row;
    const { curSceneId } = GConst;
    if (type === GuideTypeEnum.newtask) {
      if (curSceneId === GConst.HERO_COPY_BOSS) return false;
      if (taskState === HUNT && !this.popTips) {
        if (canLeaveForTask()) this.showTransferTipsAlert();
        return false;
      }
      if (taskState === COMPANIONS) WindowManager.ins().closeWindow(GConst.WINDOW_HUANGSHENG);
      if (model.submitTask.includes(taskState)) {
        this.showGuideId(GuideIDEnum.taskReward);
        return false;
      }
    } else if (
      type === GuideTypeEnum.onclicktask &&
      taskState === BRANDED_HUNT &&
      curSceneId === GConst.PERSON_YAOSHUANG_BOSS
    ) {
      return false;
    }
    const guide = this.findGuide(type, taskState);
    if (!guide || this.mStepIndex > 0) return false;
    if (show) this.showGuideId(guide.id);
    return true;
  }

  /** Runs a guide from one of its steps on. */
  showGuideId(id: number, step = 0, immediate = false): void {
    const guide = ConfigData.ins().Guide[id];
    if (!guide) return;
    // Whatever the guide before it was about to show would come under the new one's name.
    this.stopShowing();
    this.mGuideId = id;
    this.mStepIndex = step;
    this.stepArr = guide.setp;
    const row = this.stepAt(step);
    if (!row) return;
    if (this.mustWait(row)) {
      this.waitWith(id, step);
      return;
    }
    if (!immediate && !this.openFor(row, step)) return;
    this.waitWith(0, 0);
    this._singleArrowView ??= new GuideArrowView(
      () => this.onCloseHander(),
      () => this.putOff(),
    );
    const view = this._singleArrowView;
    view.isNewGuide = true;
    view.mStep = row;
    this.isComing = true;
    holdPopUps(this);
    TimerManager.once(immediate ? 1 : row.showTime || 1, this, this.showStep, [id, step]);
  }

  /** The target was clicked. */
  nextGuild(id: number): void {
    if (id === GuideIDEnum.huichengitem) {
      if (this.mGuideId === id && HOMES.includes(GConst.curSceneId)) {
        this.onCloseHander();
        TimerManager.frameOnce(NEXT_FRAMES, this, this.findNewTask);
      } else {
        this.onCloseHander();
      }
    } else if (id === this.mGuideId) {
      this.mStepIndex++;
      if (this.stepAt(this.mStepIndex)) this.showGuideId(id, this.mStepIndex);
      else this.onCloseHander();
    }
  }

  /** A window has come that a step may wait for. */
  openWinNextGuild(window: number): void {
    const row = ConfigData.ins().GuideSetp[ConfigData.ins().Guide[this.goOnId]?.setp[this.goOnstep] ?? 0];
    if (this.goOnId > 0 && row?.winid === window) this.showGuideId(this.goOnId, this.goOnstep, true);
  }

  /** Shows the step that waits, once the player has closed his windows. */
  resume(): void {
    if (this.goOnId > 0)
      this.whenCalm(this, () => {
        if (this.goOnId > 0) this.showGuideId(this.goOnId, this.goOnstep);
      });
  }

  /** Begins a guide that wants only its own windows open: not before the player has closed his. */
  whenCalm(owner: object, begin: () => void): void {
    const show = () => {
      begin();
      return this;
    };
    whenCalm({ owner, view: UI_GuideArrowView, show, besideFights: true });
  }

  /** A guide has the screen, from the moment before its arrow comes until it waits for something or is over. */
  get isShowing(): boolean {
    return this.isComing || this.holdsPlayer;
  }

  hideImmediately(): void {
    this.onCloseHander();
  }

  /** Ends the guide, and what of it still waits. */
  onCloseHander(): void {
    this.waitWith(0, 0);
    this.mStepIndex = 0;
    this.stepArr = [];
    this.stopShowing();
  }

  /** Something holds the player until it is done. */
  isForceGuide(): boolean {
    return this.holdsPlayer || this.isGetPreView;
  }

  private get holdsPlayer(): boolean {
    return (this._singleArrowView?.isShowing || this.popTips?.isShowing) ?? false;
  }

  showTransferTipsAlert(): void {
    this.popTips ??= new TaskTransferTips();
    this.popTips.show();
  }

  /** Pins an arrow to something until it is clicked, for some time. */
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

  stopGuide(target: DisplayNode): void {
    arrows.stop(target);
  }

  getGuideByWinId(window: number): GuideWinVo | null {
    return this._currGuide?.hasWin(window) ? this._currGuide : null;
  }

  getGuideBySubIdx(window: number, tab = 0): GuideWinVo | null {
    const guide = this.getGuideByWinId(window);
    return guide && (tab <= 0 || guide.getSubIdx(window) === tab) ? guide : null;
  }

  clearCurrData(): void {
    this._currGuide = null;
  }

  private onTask(id = 0): void {
    const row = TaskTraceModel.ins().getTaskVoById(id);
    if (!row) return;
    if (this.isOutdated(row)) this.onCloseHander();
    const isKnown = RoleModel.ins().info.level > 0;
    if (row.Automatictask && isKnown && !isConditionCanDo(row)) return;
    this._currGuide = this._mapTask.get(row.taskState) ?? null;
    if (!this._currGuide) return;
    this._mapTask.delete(row.taskState);
    Observer.ins().notify(GameEvent.GUIDE_NEW_COME, [this._currGuide]);
  }

  /** The guide leads to something of another task than this one. */
  private isOutdated({ taskState }: TaskRow): boolean {
    const id = this.goOnId || this.mGuideId;
    const guided = ConfigData.ins().Guide[id]?.taskState;
    return id === GuideIDEnum.taskReward || (guided !== undefined && guided > 0 && guided !== taskState);
  }

  private findNewTask(): void {
    this.whenCalm(this.getGuide, () => this.getGuide(GuideTypeEnum.newtask));
  }

  private findGuide(type: GuideTypeEnum, state: number): GuideRow | undefined {
    if (!this.byTask) {
      const rows = Object.values(ConfigData.ins().Guide).filter(({ taskState }) => taskState);
      rows.sort((a, b) => a.id - b.id);
      this.byTask = new Map(rows.map((row) => [`${row.type}_${row.taskState}`, row]));
    }
    return this.byTask.get(`${type}_${state}`);
  }

  private stepAt(index: number): GuideStepRow | undefined {
    return ConfigData.ins().GuideSetp[this.stepArr[index] ?? 0];
  }

  /** Its darkness would cover the new item that is being offered, or the first companion. */
  private mustWait({ itemAlert }: GuideStepRow): boolean {
    return this.isPreviewDue || (this.isNewsAlert && !itemAlert);
  }

  private waitWith(id: number, step: number): void {
    this.goOnId = id;
    this.goOnstep = step;
  }

  /** Sees to the step's window; false when the step goes on by itself once that has come. */
  private openFor({ winid }: GuideStepRow, step: number): boolean {
    const before = step > 0 ? this.stepAt(step - 1) : undefined;
    if (!winid) {
      ViewOpenManager.ins().guideCloseWin(0);
      return true;
    }
    if (!before || before.winid === winid || WindowManager.ins().isShow(winid)) return true;
    // The window may say at once that it is there: the step must wait for it by then.
    this.waitWith(this.mGuideId, step);
    WindowManager.ins().openWindow(winid);
    return false;
  }

  /** A window covers the target of the current step. */
  private putOff(): void {
    this.stopShowing();
    this.waitWith(this.mGuideId, this.mStepIndex);
    this.resume();
  }

  private stopShowing(): void {
    this.isComing = false;
    TimerManager.clear(this, this.showStep);
    this._singleArrowView?.hideImmediately();
  }

  private showStep(id: number, step: number): void {
    this.isComing = false;
    const view = this._singleArrowView;
    const row = this.stepAt(step);
    if (!view || !row) return;
    const target = targetOf(row);
    if (this.mustWait(row) || !target) {
      this.waitWith(id, step);
      return;
    }
    if (isCovered(target)) {
      this.putOff();
      return;
    }
    view.mGuideId = id;
    view.show();
    view.setArrowData(id, row);
  }
}
