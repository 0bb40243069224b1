import { type KeyInfo, Stage } from '../../engine';
import { Root } from '../../toolkit';
import { BaseClass } from '../BaseClass';
import { registries } from '../registries';
import { TimerManager } from '../TimerManager';
import { BaseView } from './BaseView';

const ESCAPE_KEY = 27;
const CLEANUP_MS = 30_000;

/**
 * Opens and closes windows by their id. A window is created when it is first needed, and disposed some time after it
 * was closed. Some ids belong to a tab of another window: then the methods open or close that window.
 */
export class WindowManager extends BaseClass {
  /** Whether `openWindow` closes a window that is open. The client sets it to false when it starts. */
  isToggle = true;

  /** The windows that exist, open or closed, by id. */
  private readonly views = new Map<number, BaseView>();

  constructor() {
    super();
    Stage.root.listen('keydown', this, this.onKeyDown);
    TimerManager.loop(CLEANUP_MS, this, this.disposeOldWindows);
  }

  /** Returns a window, and creates it if necessary. Returns null if no feature has registered it. */
  getView(id: number): BaseView | null {
    const window = this.windowOf(id);
    const existing = this.views.get(window);
    if (existing) return existing;
    const View = registries.windows.get(window);
    if (!View) return null;
    const view = new View();
    this.views.set(window, view);
    return view;
  }

  /** Opens a window with these data. If it is open already, it comes to the front and shows the new data. */
  openWindow(id: number, data?: unknown): void {
    this.open(id, data, (view) => (this.isToggle ? view.toggleStatus() : view.show()));
  }

  /** Opens a window with these data. If it is open already, it shows the new data, but stays below other windows. */
  openWindowEx(id: number, data?: unknown): void {
    this.open(id, data, (view) => {
      if (!view.isShowing) view.show();
    });
  }

  /** Closes a window, and stores `data` in it. */
  closeWindow(id: number, ...data: unknown[]): void {
    const view = this.views.get(this.windowOf(id));
    if (!view?.isShowing) return;
    view.data = data;
    view.isClosedByGame = true;
    view.hide();
  }

  isShow(id: number): boolean {
    return this.getShown(id) !== null;
  }

  /** Returns a window if it is open; otherwise null. */
  getShown(id: number): BaseView | null {
    const view = this.views.get(this.windowOf(id));
    return view?.isShowing ? view : null;
  }

  /** Closes all windows, and also disposes them if `dispose` is true. */
  closeAll(dispose = false): void {
    for (const [id, view] of [...this.views]) {
      view.isClosedByGame = true;
      view.hideImmediately();
      if (dispose) this.disposeWindow(id, view);
    }
  }

  /** Returns the id of the window to which a tab belongs. All other ids are returned unchanged. */
  private windowOf(id: number): number {
    return registries.windows.pageOf(id)?.window ?? id;
  }

  private open(id: number, data: unknown, show: (view: BaseView) => void): void {
    const view = this.getView(id);
    if (!view) {
      console.error('unregistered viewid', id);
      return;
    }
    const wasOpen = view.initedOk && view.isShowing;
    view.data = registries.windows.pageOf(id, data)?.data ?? data;
    show(view);
    if (view.initedOk && view.isShowing) view.onUpdate();
    if (wasOpen && view.isShowing) view.onReopened();
  }

  private onKeyDown({ keyCode }: KeyInfo): void {
    if (keyCode !== ESCAPE_KEY) return;
    const top = Root.topWindow;
    if (top instanceof BaseView && top.initedOk && top.isEsc && !top.modal) top.hide();
  }

  private disposeOldWindows(): void {
    for (const [id, view] of [...this.views]) {
      if (!view.isShowing && view.isRelease()) this.disposeWindow(id, view);
    }
  }

  private disposeWindow(id: number, view: BaseView): void {
    this.views.delete(id);
    view.dispose();
  }
}
