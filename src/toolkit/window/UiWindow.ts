import { type PointerInfo, Stage } from '../../engine';
import { Component } from '../Component';
import { dragging, type UiObject } from '../UiObject';
import { UiSettings } from '../UiSettings';
import { moveWithin } from './dragging';
import { Root } from './Root';

/** Something a window needs before it can be built. */
export interface PackageSource {
  readonly loaded: boolean;
  load(done: (ok: boolean) => void): void;
}

/**
 * A window: content that is built when it is first shown, and that comes and goes. A child `frame` of the
 * content brings the close button, the drag area and the place for the content.
 */
export class UiWindow extends Component {
  /** Shown over the dark layer that keeps the pointer from everything below. */
  modal = false;
  /** The layer behind a modal window is dark unless the window wants to leave the view free. */
  isModalClear = false;
  closeButton: UiObject | null = null;
  dragArea: UiObject | null = null;
  contentArea: UiObject | null = null;
  frame: Component | null = null;

  private pane: Component | null = null;
  private readonly sources: PackageSource[] = [];
  private loading = false;
  private built = false;
  /** It stands in the middle of the stage, whatever its size. */
  staysCentered = false;
  /** It belongs to what happens on the map: every other window lies over it. */
  staysBelow = false;

  constructor() {
    super();
    this.listen('down', this, () => {
      if (UiSettings.clickToFront) this.bringToFront();
    });
  }

  /** What lies below is dark: behind modal windows, and behind whole ones that are read and leave it within reach. */
  get darkens(): boolean {
    return this.modal || (this.isRead && this.staysCentered && this.frame !== null);
  }

  /**
   * The player reads it: nothing comes over it that he hasn't asked for. So are those that keep him from the map or
   * stand in the middle of it; others that are say so themselves.
   */
  get isRead(): boolean {
    return this.touchable && (this.modal || this.staysCentered);
  }

  get isShowing(): boolean {
    return Root.shownWindows.includes(this);
  }

  get contentPane(): Component | null {
    return this.pane;
  }

  /** The window takes the content's size and finds its frame. */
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
    const part = (name: string) => this.frame?.getChild(name) ?? null;
    this.contentArea = part('contentArea');
    this.setCloseButton(part('closeButton'));
    this.setDragArea(part('dragArea'));
  }

  /** Something to load before the content is built. */
  addSource(source: PackageSource): void {
    this.sources.push(source);
  }

  /** Shows the window; one that shows already only comes to the top. */
  show(): void {
    const { isShowing } = this;
    Root.showWindow(this);
    if (isShowing) return;
    if (this.staysCentered) this.center();
    if (this.built) this.doShowAnimation();
    else if (!this.loading) this.loadSources();
  }

  hide(): void {
    if (this.isShowing) this.doHideAnimation();
  }

  hideImmediately(): void {
    if (!this.isShowing) return;
    Root.hideWindow(this);
    if (this.built) this.onHide();
  }

  toggleStatus(): void {
    if (Root.topWindow === this) this.hide();
    else this.show();
  }

  bringToFront(): void {
    if (this.isShowing) Root.showWindow(this);
  }

  /** Puts the window into the middle of the stage; with `keep` it stays there. */
  override center(keep = false): void {
    if (keep) this.staysCentered = true;
    this.setXY(Math.round((Stage.width - this.width) / 2), Math.round((Stage.height - this.height) / 2));
  }

  /** The stage or the window has another size. */
  keepInPlace(): void {
    if (this.staysCentered) this.center();
    else if (this.dragArea) moveWithin(this, this.x, this.y);
  }

  /** The player has clicked beside the window, and no other lies above. */
  onBeside(): void {}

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

  /** Once, before the first showing: builds the content. False when the sources don't have it. */
  protected onInit(): boolean {
    return true;
  }

  /** There is no content to show; the window is hidden already. */
  protected onLoadFailed(): void {}

  protected doShowAnimation(): void {
    this.onShown();
  }

  protected doHideAnimation(): void {
    this.hideImmediately();
  }

  protected onShown(): void {}

  protected onHide(): void {}

  private loadSources(): void {
    const missing = this.sources.filter((source) => !source.loaded);
    let left = missing.length;
    let allOk = true;
    if (left === 0) {
      this.finishInit();
      return;
    }
    this.loading = true;
    const one = (ok: boolean) => {
      allOk &&= ok;
      left--;
      if (left > 0) return;
      this.loading = false;
      if (this.destroyed) return;
      if (allOk) this.finishInit();
      else this.giveUp();
    };
    for (const source of missing) source.load(one);
  }

  private finishInit(): void {
    this.built = true;
    if (!this.onInit()) {
      this.built = false;
      this.giveUp();
      return;
    }
    if (this.staysCentered) this.center();
    if (!this.isShowing) return;
    Root.order();
    this.doShowAnimation();
  }

  private giveUp(): void {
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
