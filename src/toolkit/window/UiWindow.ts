import { type PointerInfo, Stage } from '../../engine';
import { Component } from '../Component';
import { dragging, type UiObject } from '../UiObject';
import { UiSettings } from '../UiSettings';
import { moveWithin } from './dragging';
import { Root } from './Root';

/** Something that must be loaded before a window can be built, usually a package. */
export interface PackageSource {
  readonly loaded: boolean;
  load(done: (ok: boolean) => void): void;
}

/**
 * A window. Its content is built when it is first shown, and kept while it is hidden. If the content has a child
 * `frame`, that contains the close button, the area by which the window is dragged, and the place for the content.
 */
export class UiWindow extends Component {
  /** If true, the player can't click anything outside of the window. */
  modal = false;
  /** If true, the layer behind the window is transparent instead of dark. */
  hasClearBackground = false;
  closeButton: UiObject | null = null;
  dragArea: UiObject | null = null;
  contentArea: UiObject | null = null;
  frame: Component | null = null;
  /** Whether the window stays in the middle of the stage when one of them is resized. */
  staysCentered = false;
  /** Whether all other windows lie above this one. For windows that belong to the map, such as a boss's health bar. */
  staysBelow = false;

  private pane: Component | null = null;
  private readonly sources: PackageSource[] = [];
  private isLoading = false;
  private isBuilt = false;

  constructor() {
    super();
    this.listen('down', this, () => {
      if (UiSettings.clickToFront) this.bringToFront();
    });
  }

  /**
   * Whether everything behind the window is dark and takes no clicks: for modal windows, and for centred ones with a
   * frame.
   */
  get hasDarkBackground(): boolean {
    return this.modal || (this.isBeingRead && this.staysCentered && this.frame !== null);
  }

  /**
   * Whether the player reads this window. Then no other window opens by itself. This is true for modal and centred
   * windows; other kinds of windows override it.
   */
  get isBeingRead(): boolean {
    return this.touchable && (this.modal || this.staysCentered);
  }

  get isShowing(): boolean {
    return Root.shownWindows.includes(this);
  }

  /** The content. Setting it also sets the window's size and the parts of its frame. */
  get contentPane(): Component | null {
    return this.pane;
  }

  set contentPane(pane: Component | null) {
    if (this.pane === pane) return;
    this.pane?.removeSelf();
    this.pane = pane;
    if (!pane) return;
    this.addChild(pane);
    this.resizeTo(pane.width, pane.height);
    pane.pin = { h: 'both', v: 'both' };
    const frame = pane.getChild('frame');
    this.frame = frame instanceof Component ? frame : null;
    this.contentArea = this.frame?.getChild('contentArea') ?? null;
    this.setCloseButton(this.frame?.getChild('closeButton') ?? null);
    this.setDragArea(this.frame?.getChild('dragArea') ?? null);
  }

  /** Adds something that must be loaded before the content is built. */
  addSource(source: PackageSource): void {
    this.sources.push(source);
  }

  /** Shows the window. If it is open, it only comes to the front. */
  show(): void {
    const wasShowing = this.isShowing;
    Root.showWindow(this);
    if (wasShowing) return;
    if (this.staysCentered) this.center();
    if (this.isBuilt) this.doShowAnimation();
    else if (!this.isLoading) this.loadSources();
  }

  /** Hides the window, with its animation if it has one. */
  hide(): void {
    if (this.isShowing) this.doHideAnimation();
  }

  hideImmediately(): void {
    if (!this.isShowing) return;
    Root.hideWindow(this);
    if (this.isBuilt) this.onHide();
  }

  /** Hides the window if it is the topmost one. Otherwise shows it, or brings it to the front. */
  toggleStatus(): void {
    if (Root.topWindow === this) this.hide();
    else this.show();
  }

  bringToFront(): void {
    if (this.isShowing) Root.showWindow(this);
  }

  /** Moves the window to the middle of the stage. With `keep` it always stays there. */
  override center(keep = false): void {
    if (keep) this.staysCentered = true;
    this.setXY(Math.round((Stage.width - this.width) / 2), Math.round((Stage.height - this.height) / 2));
  }

  /** Called when the stage was resized: keeps the window in the middle, or within the player's reach. */
  keepInPlace(): void {
    if (this.staysCentered) this.center();
    else if (this.dragArea) moveWithin(this, this.x, this.y);
  }

  /** Called when the player clicks outside of the window while no other window lies above it. */
  onClickOutside(): void {}

  setCloseButton(button: UiObject | null): void {
    this.closeButton?.offClick(this, this.onCloseClick);
    this.closeButton = button;
    button?.onClick(this, this.onCloseClick);
  }

  setDragArea(area: UiObject | null): void {
    this.dragArea?.unlisten('down', this, this.dragWindow);
    this.dragArea = area;
    if (!area) return;
    area.through = false;
    area.listen('down', this, this.dragWindow);
  }

  override dispose(): void {
    this.hideImmediately();
    super.dispose();
  }

  /** Builds the content, before the window is first shown. Returns false if that isn't possible. */
  protected onInit(): boolean {
    return true;
  }

  /** Called when the content couldn't be loaded or built. The window is already hidden. */
  protected onLoadFailed(): void {}

  /** Shows the window with an animation, and then calls `onShown`. */
  protected doShowAnimation(): void {
    this.onShown();
  }

  /** Hides the window with an animation, and then calls `hideImmediately`. */
  protected doHideAnimation(): void {
    this.hideImmediately();
  }

  protected onShown(): void {}

  protected onHide(): void {}

  private loadSources(): void {
    const missing = this.sources.filter((source) => !source.loaded);
    if (missing.length === 0) {
      this.finishInit();
      return;
    }
    let left = missing.length;
    let allOk = true;
    this.isLoading = true;
    const onLoaded = (ok: boolean) => {
      if (!ok) allOk = false;
      left--;
      if (left > 0) return;
      this.isLoading = false;
      if (this.destroyed) return;
      if (allOk) this.finishInit();
      else this.hideUnbuilt();
    };
    for (const source of missing) source.load(onLoaded);
  }

  private finishInit(): void {
    // Before `onInit`, which may hide the window again: `onHide` is to be called then.
    this.isBuilt = true;
    if (!this.onInit()) {
      this.isBuilt = false;
      this.hideUnbuilt();
      return;
    }
    if (this.staysCentered) this.center();
    // The player may have closed the window while it was loading.
    if (!this.isShowing) return;
    Root.order();
    this.doShowAnimation();
  }

  private hideUnbuilt(): void {
    this.hideImmediately();
    this.onLoadFailed();
  }

  private onCloseClick(): void {
    this.hide();
  }

  private dragWindow(info: PointerInfo): void {
    if (info.button === 0) dragging.begin(this, info);
  }
}
