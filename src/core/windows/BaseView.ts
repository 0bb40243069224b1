import { Stage } from '../../engine';
import { type Component, PACKAGE_FOLDER, Packages, Root, UiWindow } from '../../toolkit';
import { Logger } from '../Logger';
import { notices } from '../notices';
import { type EventName, eventName, Observer } from '../Observer';
// This import makes pop-ups close when the player clicks beside them.
import './popups';
import { Scope } from '../Scope';
import { TimerManager } from '../TimerManager';

/** A class that the build generates from a layout: it creates the content of a window. */
export interface BinderClass<View extends Component> {
  readonly _packName: string;
  createInstance(): View | null;
}

/** Events for the opening and closing of any window. */
export const EventConsts = {
  VIEW_OPEN: eventName<[name: string, window: UiWindow]>('VIEW_OPEN'),
  VIEW_CLOSE: eventName<[name: string, window: UiWindow]>('VIEW_CLOSE'),
};

/** Number of frames for which a closed window is kept in memory, in case the player opens it again. */
export const FRAME_DIS_COUNT = 10_000;

/** Loads the layout package of a window. Meanwhile the player sees a waiting sign. */
export class PackageSource {
  readonly fileName: string;

  constructor(private readonly pack: string) {
    this.fileName = `${PACKAGE_FOLDER}${pack}`;
  }

  get loaded(): boolean {
    return Packages.isLoaded(this.pack);
  }

  load(done: (ok: boolean) => void): void {
    Root.showModalWait();
    Packages.load(this.pack, (ok) => {
      Root.closeModalWait();
      done(ok);
    });
  }
}

/**
 * The base class of all windows. The content is created when the window opens for the first time. Start listeners,
 * timers and countdowns in `onShown` through `scope`: then they end when the window closes.
 */
export class BaseView<View extends Component = Component> extends UiWindow {
  /** The content of the window. It exists when `InitUI` is called. */
  declare view: View;
  /** Whether the Escape key closes the window. */
  isEsc = true;
  /** Whether the window has been open before, so its content exists. */
  initedOk = false;
  /** Whether the client has closed the window, and not the player. */
  isClosedByGame = false;
  /** Whether the pictures of the package are freed when the window is disposed. */
  isClearRes = true;
  /** Whether the whole layout package is removed from memory when the window is disposed. */
  isClearPackRes = false;
  /** Number of the frame after which the closed window may be disposed. */
  clearFrameNum = 0;
  /** Listeners, timers and countdowns that end when the window closes. */
  readonly scope = new Scope(this);

  constructor(private readonly binder: BinderClass<View>) {
    super();
    this.addSource(new PackageSource(binder._packName));
  }

  /** Runs once, when the content has been created: connect buttons and lists here. */
  InitUI(): void {}

  /**
   * Runs after `onShown` when the window opens for the first time, and whenever `WindowManager` opens it: show `data`
   * here.
   */
  onUpdate(): void {}

  /** Runs when the window is opened while it is already open, perhaps with other data. `onShown` doesn't run then. */
  onReopened(): void {}

  /** Runs when the size of the stage changes while the window is open. */
  onResize(): void {}

  /** Runs when the window opens, before `onShown`: start an animation or set the position here. */
  onShowAnimation(): void {}

  /** Closes the window. A window that closes with an animation calls `hideImmediately` at its end. */
  onHideAnimation(): void {
    this.hideImmediately();
  }

  /** Listens to an event. If `owner` is the window itself, the listener ends when the window closes. */
  observe<Args extends unknown[]>(
    name: EventName<Args>,
    owner: object,
    handler: NoInfer<(...args: Args) => void>,
  ): void;
  /** Listens to an event with a handler that receives the `bound` arguments before those of the event. */
  observe(name: string, owner: object, handler: (...args: never[]) => void, bound: readonly unknown[]): void;
  observe(
    name: string,
    owner: object,
    handler: (...args: never[]) => void,
    bound: readonly unknown[] = [],
  ): void {
    Observer.ins().register(name, owner, handler, bound);
  }

  /** Announces an event. */
  notify<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
    Observer.ins().notify(name, args);
  }

  removeObserve(): void {
    Observer.ins().offAllCaller(this);
  }

  /** Makes the window as large as the stage. */
  fillStage(): void {
    this.setSize(Stage.width, Stage.height);
    this.setXY(0, 0);
  }

  /** Whether the window has been closed long enough to be disposed. */
  isRelease(): boolean {
    return TimerManager.frame > this.clearFrameNum;
  }

  /** The path of the window's package. */
  packageURL(prefix = PACKAGE_FOLDER): string {
    return `${prefix}${this.binder._packName}`;
  }

  override show(): void {
    const { isShowing } = this;
    super.show();
    if (isShowing || !this.isShowing) return;
    this.isClosedByGame = false;
    Stage.root.listen('resize', this, this.onResize);
    this.notify(EventConsts.VIEW_OPEN, this.name, this);
  }

  override hideImmediately(): void {
    if (!this.isShowing) return;
    super.hideImmediately();
    this.scope.release();
    this.removeObserve();
    this.notify(EventConsts.VIEW_CLOSE, this.name, this);
    Stage.root.unlisten('resize', this, this.onResize);
    this.clearFrameNum = TimerManager.frame + FRAME_DIS_COUNT;
  }

  override dispose(): void {
    const pack = this.binder._packName;
    super.dispose();
    TimerManager.clearAll(this);
    const isPackageInUse = Root.shownWindows.some(
      (window) => window instanceof BaseView && window.binder._packName === pack,
    );
    if (!this.isClearRes || isPackageInUse || !Packages.isLoaded(pack)) return;
    if (this.isClearPackRes) Packages.remove(pack);
    else Packages.unloadTextures(pack);
  }

  protected override onInit(): boolean {
    const view = this.binder.createInstance();
    if (!view) {
      // The loaded package is older than the client and doesn't have the component.
      Logger.error(`${this.binder._packName} init fail!!!`);
      return false;
    }
    this.view = view;
    this.contentPane = view;
    if (this.modal) this.setDragArea(null);
    this.setXY(Math.round(this.x), Math.round(this.y));
    this.InitUI();
    return true;
  }

  protected override doShowAnimation(): void {
    this.onShowAnimation();
    this.onShown();
    if (!this.initedOk) this.onUpdate();
    this.initedOk = true;
  }

  protected override doHideAnimation(): void {
    this.onHideAnimation();
  }

  protected override onLoadFailed(): void {
    notices.tip('界面加载失败，请稍后重试');
  }
}
