import { GConst } from '../GConst';
import { Logger } from '../Logger';
import { Observer } from '../Observer';
import { registries } from '../registries';
import { EventConsts } from '../windows/BaseView';
import { popups } from '../windows/popups';
import { WindowManager } from '../windows/WindowManager';
import { OpenStates } from './OpenStates';

const NONE_YET = -10;
const NONE = -1;

/** The sub-tab that opening data names; 0 for none. */
function subTabOf(data: unknown): number {
  return Number((data as { subTab?: unknown } | null | undefined)?.subTab) || 0;
}

/** Opens windows when their rules allow it, and brings a parent window back when its child closes. */
export class ViewOpenManager extends OpenStates {
  /** The window opened last. */
  currOpenWin = NONE_YET;
  /** The child that took the place of its parent, … */
  private childWin = NONE_YET;
  /** … the parent to return to, and what it is opened with. */
  lastOpenWin = NONE_YET;
  lastBackParam: unknown = null;
  /** Windows opened since the guide last cleared up. */
  private readonly winId = new Set<number>();

  constructor() {
    super();
    Observer.ins().register(EventConsts.VIEW_CLOSE, this, this.onViewClose);
  }

  openWindow(window: number, data: unknown = null, test = true, backData: unknown = null, tab = 0): void {
    const row = this.getOpenData(window);
    if (row && test && !this.isOpenByWinId(window, tab, -1, true)) {
      Logger.log('打开窗口失败,ID->:', window, ',请前往检查是否条件不足或者没有配置数据？');
      return;
    }
    const windows = WindowManager.ins();
    const parent = this.currOpenWin;
    const opensOver = parent !== window && windows.isShow(parent);
    if (row?.midType === 1 && row.upMid.includes(parent) && opensOver) {
      // The parent makes room: that leads nowhere back.
      this.forgetParent();
      windows.closeWindow(parent);
      this.childWin = window;
      this.lastOpenWin = parent;
      this.lastBackParam = backData;
    }
    const view = registries.windows.get(window);
    if (GConst.isDebug && view && !windows.isShow(window))
      Logger.debug(`请求打开窗口${window}：${view.name}`);
    windows.openWindowEx(window, data);
    // One that was open already may lie below those through which the player has come here.
    windows.getView(window)?.bringToFront();
    this.currOpenWin = window;
    this.winId.add(window);
  }

  /** Opens a window at a tab, apart from the way back to parents. */
  onShowPanel(window: number, tab = 0, data: unknown = null, test = true, tip = true): void {
    if (this.mayShow(window, tab, data, test, tip)) WindowManager.ins().openWindow(window, data);
  }

  /** Opens a window at a tab; closing it leads back to its parent. */
  onShowPanelEx(window: number, tab = 0, data: unknown = null, test = true, tip = true): void {
    if (this.mayShow(window, tab, data, test, tip)) this.openWindow(window, data, false);
  }

  changeSceneCloseWin(): void {
    for (const { info } of this._closeWinds) WindowManager.ins().closeWindow(info.mid);
  }

  /** The guide wants only its own window open. */
  guideCloseWin(kept: number): void {
    const windows = WindowManager.ins();
    for (const id of [...this.winId]) {
      if (id === kept || !windows.isShow(id)) continue;
      this.forgetParent();
      windows.closeWindow(id);
    }
    this.winId.clear();
    popups.closeTop();
  }

  private mayShow(window: number, tab: number, data: unknown, test: boolean, tip: boolean): boolean {
    return !test || this.isOpenByWinId(window, tab, subTabOf(data), tip);
  }

  /** Only the end of the child itself leads back, and only the player: where the game closes it, other things go on. */
  private onViewClose(): void {
    const { childWin, lastOpenWin, lastBackParam } = this;
    if (childWin <= 0 || WindowManager.ins().isShow(childWin)) return;
    this.forgetParent();
    if (!WindowManager.ins().getView(childWin)?.isSentAway) this.openWindow(lastOpenWin, lastBackParam);
  }

  private forgetParent(): void {
    this.childWin = this.lastOpenWin = NONE;
    this.lastBackParam = null;
  }
}
