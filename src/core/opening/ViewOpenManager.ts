import { GConst } from '../GConst';
import { Logger } from '../Logger';
import { Observer } from '../Observer';
import { registries } from '../registries';
import { EventConsts } from '../windows/BaseView';
import { popups } from '../windows/popups';
import { WindowManager } from '../windows/WindowManager';
import { OpenStates } from './OpenStates';
import type { SystemOpenBtnRow } from './openRules';

/** Id that means "no window" until the first window is opened. */
const NONE_YET = -10;
/** Id that means "no window" after a window has been closed. */
const NONE = -1;

/** Returns which tab inside the tab the opening data name; 0 if they name none. */
function subTabOf(data: unknown): number {
  return Number((data as { subTab?: unknown } | null | undefined)?.subTab) || 0;
}

/**
 * Opens windows if the opening rules allow it. Some windows have a parent: opening the child closes the parent, and
 * when the player closes the child, the parent opens again.
 */
export class ViewOpenManager extends OpenStates {
  /** The window that was opened last. */
  currOpenWin = NONE_YET;
  /** The child window that has replaced its parent. */
  private childWin = NONE_YET;
  /** The parent that opens again when `childWin` is closed. */
  lastOpenWin = NONE_YET;
  /** The data with which the parent opens again. */
  lastBackParam: unknown = null;
  /** The windows that were opened since `guideCloseWin` last closed all windows. */
  private readonly winId = new Set<number>();

  constructor() {
    super();
    Observer.ins().register(EventConsts.VIEW_CLOSE, this, this.onViewClose);
  }

  /**
   * Opens a window with `data`. If `test` is true, the opening rule of its `tab` must allow it. If the window has a
   * parent, `backData` are the data with which the parent opens again.
   */
  openWindow(window: number, data: unknown = null, test = true, backData: unknown = null, tab = 0): void {
    const row = this.getOpenData(window);
    if (row && test && !this.isOpenByWinId(window, tab, -1, true)) {
      Logger.log('打开窗口失败,ID->:', window, ',请前往检查是否条件不足或者没有配置数据？');
      return;
    }
    if (row && this.isChildOfOpenWindow(window, row)) this.replaceParent(window, backData);
    const windows = WindowManager.ins();
    const view = registries.windows.get(window);
    if (GConst.isDebug && view && !windows.isShow(window))
      Logger.debug(`请求打开窗口${window}：${view.name}`);
    windows.openWindowEx(window, data);
    // If the window was open already, other windows may cover it.
    windows.getView(window)?.bringToFront();
    this.currOpenWin = window;
    this.winId.add(window);
  }

  /** Opens a window at a tab. Parents of windows are ignored. */
  onShowPanel(window: number, tab = 0, data: unknown = null, test = true, tip = true): void {
    if (this.mayShow(window, tab, data, test, tip)) WindowManager.ins().openWindow(window, data);
  }

  /** Opens a window at a tab. If it has a parent, the parent opens again when the window is closed. */
  onShowPanelEx(window: number, tab = 0, data: unknown = null, test = true, tip = true): void {
    if (this.mayShow(window, tab, data, test, tip)) this.openWindow(window, data, false);
  }

  /** Closes the windows that may not stay open when the player changes maps. */
  changeSceneCloseWin(): void {
    for (const { info } of this._closeWinds) WindowManager.ins().closeWindow(info.mid);
  }

  /** Closes all windows except the one to which a guide points. */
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

  /**
   * Opens the parent again if the player has closed the child. If the client has closed it, the parent stays closed.
   */
  private onViewClose(): void {
    const { childWin, lastOpenWin, lastBackParam } = this;
    if (childWin <= 0 || WindowManager.ins().isShow(childWin)) return;
    this.forgetParent();
    if (!WindowManager.ins().getView(childWin)?.isClosedByGame) this.openWindow(lastOpenWin, lastBackParam);
  }

  /** Whether the window that was opened last is still open and is the parent of this window. */
  private isChildOfOpenWindow(window: number, { midType, upMid }: SystemOpenBtnRow): boolean {
    const parent = this.currOpenWin;
    const isChild = midType === 1 && upMid.includes(parent);
    return isChild && parent !== window && WindowManager.ins().isShow(parent);
  }

  /** Closes the window that was opened last. It opens again with `backData` when the player closes its child. */
  private replaceParent(child: number, backData: unknown): void {
    const parent = this.currOpenWin;
    // Closing the parent must not open the parent's own parent.
    this.forgetParent();
    WindowManager.ins().closeWindow(parent);
    this.childWin = child;
    this.lastOpenWin = parent;
    this.lastBackParam = backData;
  }

  private forgetParent(): void {
    this.childWin = NONE;
    this.lastOpenWin = NONE;
    this.lastBackParam = null;
  }
}
