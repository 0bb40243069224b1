import { type KeyInfo, Stage } from '../../engine';
import { Root } from '../../toolkit';
import { BaseClass } from '../BaseClass';
import { registries } from '../registries';
import { TimerManager } from '../TimerManager';
import { BaseView } from './BaseView';

const ESCAPE = 27;
const SWEEP_MS = 30_000;

/** Keeps one window for each number: builds it at its first use and disposes it some time after it was hidden. */
export class WindowManager extends BaseClass {
  /** Opening a shown window hides it; start-up turns this off. */
  isToggle = true;

  private readonly views = new Map<number, BaseView>();

  constructor() {
    super();
    Stage.root.listen<KeyInfo>('keydown', this, this.onKeyDown);
    TimerManager.loop(SWEEP_MS, this, this.sweep);
  }

  getView(id: number): BaseView | null {
    const window = this.windowOf(id);
    const known = this.views.get(window);
    if (known) return known;
    const View = registries.windows.get(window);
    if (!View) return null;
    const view = new View();
    this.views.set(window, view);
    return view;
  }

  /** Opens a window with its data; one that shows already comes to the top and is updated. */
  openWindow(id: number, data?: unknown): void {
    this.open(id, data, (view) => (this.isToggle ? view.toggleStatus() : view.show()));
  }

  /** Opens a window that doesn't show; one that does is only updated, and stays below those over it. */
  openWindowEx(id: number, data?: unknown): void {
    this.open(id, data, (view) => {
      if (!view.isShowing) view.show();
    });
  }

  closeWindow(id: number, ...data: unknown[]): void {
    const view = this.views.get(this.windowOf(id));
    if (!view?.isShowing) return;
    view.data = data;
    view.isSentAway = true;
    view.hide();
  }

  isShow(id: number): boolean {
    return this.shown(id) !== null;
  }

  /** The window, while it shows. */
  shown(id: number): BaseView | null {
    const view = this.views.get(this.windowOf(id));
    return view?.isShowing ? view : null;
  }

  closeAll(dispose = false): void {
    for (const [id, view] of [...this.views]) {
      view.isSentAway = true;
      view.hideImmediately();
      if (dispose) this.forget(id, view);
    }
  }

  /** Some numbers stand for a page of another window. */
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
    if (keyCode !== ESCAPE) return;
    const top = Root.topWindow;
    if (top instanceof BaseView && top.initedOk && top.isEsc && !top.modal) top.hide();
  }

  private sweep(): void {
    for (const [id, view] of [...this.views]) if (!view.isShowing && view.isRelease()) this.forget(id, view);
  }

  private forget(id: number, view: BaseView): void {
    this.views.delete(id);
    view.dispose();
  }
}
