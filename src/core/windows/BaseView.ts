import { Stage } from '../../engine';
import { type Component, PACKAGE_FOLDER, Packages, Root, UiWindow } from '../../toolkit';
import { Logger } from '../Logger';
import { notices } from '../notices';
import { type EventName, eventName, Observer } from '../Observer';
// Whichever window is the first pop-up: a click beside it closes it.
import './popups';
import { Scope } from '../Scope';
import { TimerManager } from '../TimerManager';

/** The generated class of a window's content. */
export interface BinderClass<View extends Component> {
  readonly _packName: string;
  createInstance(): View | null;
}

export const EventConsts = {
  VIEW_OPEN: eventName<[name: string, window: UiWindow]>('VIEW_OPEN'),
  VIEW_CLOSE: eventName<[name: string, window: UiWindow]>('VIEW_CLOSE'),
};

/** Frames that a hidden window is kept at least. */
export const FRAME_DIS_COUNT = 10_000;

/** Loads a window's package when it is first shown, with the waiting sign up. */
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
 * Base of every window. Its content comes from a package that is loaded at the first showing. Events and
 * timers are registered in `onShown`, best through `scope`: they go when the window is hidden.
 */
export class BaseView<View extends Component = Component> extends UiWindow {
  /** The content; there from `InitUI` on. */
  declare view: View;
  /** The Escape key closes the window. */
  isEsc = true;
  /** The first showing is complete. */
  initedOk = false;
  /** The game closes it, not the player. */
  isSentAway = false;
  /** Disposing the window frees its package's pictures, or removes the package. */
  isClearRes = true;
  isClearPackRes = false;
  clearFrameNum = 0;
  readonly scope = new Scope(this);

  constructor(private readonly binder: BinderClass<View>) {
    super();
    this.addSource(new PackageSource(binder._packName));
  }

  /** Once, when the content is there: bind clicks, set renderers. */
  InitUI(): void {}

  /** Show what `data` says: after `onShown`, and whenever the window is asked for again. */
  onUpdate(): void {}

  /** Asked for again while it shows, perhaps with other data. What opening takes is in `onShown` alone. */
  onReopened(): void {}

  onResize(): void {}

  onShowAnimation(): void {}

  onHideAnimation(): void {
    this.hideImmediately();
  }

  observe<Args extends unknown[]>(
    name: EventName<Args>,
    owner: object,
    handler: (...args: NoInfer<Args>) => void,
  ): void;
  /** With bound arguments: they come before those of the event. */
  observe(name: string, owner: object, handler: (...args: never[]) => void, bound: readonly unknown[]): void;
  observe(
    name: string,
    owner: object,
    handler: (...args: never[]) => void,
    bound: readonly unknown[] = [],
  ): void {
    Observer.ins().register(name, owner, handler, bound);
  }

  notify<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
    Observer.ins().notify(name, args as never);
  }

  removeObserve(): void {
    Observer.ins().offAllCaller(this);
  }

  /** Makes the window as large as the stage. */
  fillStage(): void {
    this.setSize(Stage.width, Stage.height);
    this.setXY(0, 0);
  }

  isRelease(): boolean {
    return TimerManager.frame > this.clearFrameNum;
  }

  packageURL(prefix = PACKAGE_FOLDER): string {
    return `${prefix}${this.binder._packName}`;
  }

  override show(): void {
    const { isShowing } = this;
    super.show();
    if (isShowing || !this.isShowing) return;
    this.isSentAway = false;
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
    const isUsed = Root.shownWindows.some((one) => one instanceof BaseView && one.binder._packName === pack);
    if (!this.isClearRes || isUsed || !Packages.isLoaded(pack)) return;
    if (this.isClearPackRes) Packages.remove(pack);
    else Packages.unloadTextures(pack);
  }

  protected override onInit(): boolean {
    const view = this.binder.createInstance();
    if (!view) {
      // An older package beside a newer client.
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
