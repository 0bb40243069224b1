import { Clock, type DisplayNode, Pointer, type PointerInfo, Stage, TextBridge } from '../../engine';
import { Component } from '../Component';
import { Shape } from '../Holder';
import { Packages } from '../Packages';
import { UiObject } from '../UiObject';
import { UiSettings } from '../UiSettings';

const TOOLTIP_DELAY_MS = 300;
const TIP_GAP = 16;

/** Where a pop-up opens from its target: below it, above it, or wherever there is more room. */
export type PopupDirection = 'down' | 'up' | 'auto';

/** A window as those know it who ask the root what shows. */
export interface RootWindow extends Component {
  readonly modal: boolean;
  readonly isModalClear: boolean;
  readonly darkens: boolean;
  readonly isShowing: boolean;
  readonly isRead: boolean;
  readonly staysBelow: boolean;
  hide(): void;
  hideImmediately(): void;
  keepInPlace(): void;
  onBeside(): void;
}

/** A pop-up, what it belongs to, and the window that it came out of. */
interface Opened {
  object: UiObject;
  target: DisplayNode | null;
  window: RootWindow | null;
}

/**
 * Holds every window, and above them the pop-ups, the tooltip and the waiting sign. One dark layer lies
 * right below the topmost modal window; it takes clicks, so that windows may close by it. Below a window that
 * isn't modal it lets them through.
 */
class RootComponent extends Component {
  readonly modalLayer = new Shape();

  private readonly windows: RootWindow[] = [];
  private popups: Opened[] = [];
  private waiting: UiObject | null = null;
  private waiters = 0;
  private tip: UiObject | null = null;
  private tipFor: UiObject | null = null;
  private tipAt = 0;

  constructor() {
    super();
    this.name = 'interface';
    this.through = true;
    this.modalLayer.name = 'modal';
    this.modalLayer.through = false;
    this.fitStage();
    Stage.root.listen('resize', this, this.fitStage);
    Stage.root.listen('press', this, this.closePopupsOutside);
    Stage.root.listen('move', this, this.watchTooltip);
    Stage.root.listen('leave', this, () => this.explain(null));
    Clock.onFrame(this, this.showDueTooltip);
  }

  /** The window on top, whether modal or not. */
  get topWindow(): RootWindow | null {
    return this.windows[this.windows.length - 1] ?? null;
  }

  get hasModalWindow(): boolean {
    return this.windows.some((window) => window.modal);
  }

  get shownWindows(): readonly RootWindow[] {
    return this.windows;
  }

  /** The window that something belongs to: what stands in it, the pop-ups that came out of it, and the dark around it. */
  windowOf(node: DisplayNode): RootWindow | null {
    if (node === this.modalLayer) return this.windows.findLast(({ modal }) => modal) ?? null;
    const popup = this.popups.find(({ object }) => isWithin(node, object));
    return popup ? popup.window : (this.windows.find((window) => isWithin(node, window)) ?? null);
  }

  showWindow(window: RootWindow): void {
    const at = this.windows.indexOf(window);
    if (at >= 0) this.windows.splice(at, 1);
    else if (window.modal) {
      // What is typed or chosen below it would show through.
      TextBridge.close();
      this.hidePopup();
    }
    if (window.staysBelow) {
      this.windows.unshift(window);
      this.addChildAt(window, 0);
    } else {
      this.windows.push(window);
      this.addChild(window);
    }
    this.order();
  }

  hideWindow(window: RootWindow): void {
    const at = this.windows.indexOf(window);
    if (at < 0) return;
    this.windows.splice(at, 1);
    window.removeSelf();
    const opened = this.popups.find((popup) => popup.window === window);
    if (opened) this.hidePopup(opened.object);
    this.order();
  }

  /** Puts the dark layer below the topmost modal window, and pop-ups and signs above all. */
  order(): void {
    const window =
      this.windows.findLast(({ modal }) => modal) ?? this.windows.findLast(({ darkens }) => darkens);
    this.modalLayer.removeSelf();
    if (window) {
      this.modalLayer.alpha = window.isModalClear ? 0 : 1;
      this.modalLayer.touchable = window.modal;
      this.addChildAt(this.modalLayer, this.content.getChildIndex(window));
    }
    for (const { object } of this.popups) this.addChild(object);
    if (this.waiting?.parent) this.addChild(this.waiting);
  }

  /** Opens something beside a target, or at the pointer; a click outside closes it. */
  showPopup(object: UiObject, target: DisplayNode | null = null, direction: PopupDirection = 'auto'): void {
    this.hidePopup(object);
    const opener = target ?? Pointer.nodeAt(Pointer.x, Pointer.y);
    this.popups.push({ object, target, window: this.windowOf(opener) });
    this.addChild(object);
    const anchor = target?.toStage(0, 0) ?? { x: Stage.pointerX, y: Stage.pointerY };
    const below = anchor.y + (target ? target.height : 0);
    const above = anchor.y - object.height;
    const up =
      direction === 'up' || (direction === 'auto' && below + object.height > this.height && above >= 0);
    object.setXY(
      Math.round(Math.min(Math.max(anchor.x, 0), Math.max(this.width - object.width, 0))),
      Math.round(Math.min(Math.max(up ? above : below, 0), Math.max(this.height - object.height, 0))),
    );
  }

  /** Closes one pop-up and those opened after it, or all. */
  hidePopup(object: UiObject | null = null): void {
    const at = object ? this.popups.findIndex((popup) => popup.object === object) : 0;
    if (at < 0) return;
    const closed = this.popups.splice(at);
    for (const { object: one } of closed) {
      one.removeSelf();
      one.raise('closed');
    }
  }

  isPopup(object: UiObject): boolean {
    return this.popups.some((popup) => popup.object === object);
  }

  /** Shows the waiting sign until it was closed as often as it was shown. */
  showModalWait(): void {
    this.waiters++;
    if (this.waiters > 1 || !UiSettings.globalWaitUrl || !Packages.component(UiSettings.globalWaitUrl))
      return;
    this.waiting ??= Packages.create(UiSettings.globalWaitUrl);
    if (!this.waiting) return;
    this.waiting.resizeTo(this.width, this.height);
    this.addChild(this.waiting);
  }

  closeModalWait(): void {
    if (this.waiters === 0) return;
    this.waiters--;
    if (this.waiters === 0) this.waiting?.removeSelf();
  }

  showTooltip(text: string): void {
    if (!text || !Packages.component(UiSettings.tooltipUrl)) return;
    this.tip ??= Packages.create(UiSettings.tooltipUrl);
    if (!this.tip) return;
    this.tip.touchable = false;
    this.tip.text = text;
    const title = this.tip instanceof Component ? this.tip.getChild('title') : null;
    // The card is as large as its words, with the layout's borders on both sides.
    if (title) this.tip.setSize(title.width + title.x * 2, title.height + title.y * 2);
    this.addChild(this.tip);
    const { width, height } = this.tip;
    const x = Stage.pointerX + TIP_GAP;
    const y = Stage.pointerY + TIP_GAP;
    this.tip.setXY(
      x + width > this.width ? Math.max(Stage.pointerX - width - 4, 0) : x,
      y + height > this.height ? Math.max(Stage.pointerY - height - 4, 0) : y,
    );
  }

  hideTooltip(): void {
    this.tip?.removeSelf();
  }

  private fitStage(): void {
    this.resizeTo(Stage.width, Stage.height);
    this.modalLayer.resizeTo(Stage.width, Stage.height);
    this.modalLayer.setLook({ color: UiSettings.modalColor });
    for (const window of this.windows) window.keepInPlace();
  }

  private closePopupsOutside({ target }: PointerInfo): void {
    if (this.popups.length === 0) return;
    const inside = (popup: Opened) =>
      isWithin(target, popup.object) || (popup.target !== null && isWithin(target, popup.target));
    const keep = this.popups.findLastIndex(inside);
    const next = this.popups[keep + 1];
    if (next) this.hidePopup(next.object);
  }

  private watchTooltip({ target }: PointerInfo): void {
    let node: DisplayNode | null = target;
    while (node && !(node instanceof UiObject && node.tooltip)) node = node.parent;
    if (node !== this.tipFor) this.explain(node as UiObject | null);
  }

  private explain(object: UiObject | null): void {
    this.hideTooltip();
    this.tipFor = object;
    this.tipAt = Clock.now + TOOLTIP_DELAY_MS;
  }

  private showDueTooltip(): void {
    if (this.tipFor && !this.tipFor.onStage) this.explain(null);
    if (this.tipFor === null || this.tipAt === 0 || Clock.now < this.tipAt) return;
    this.tipAt = 0;
    this.showTooltip(this.tipFor.tooltip);
  }
}

function isWithin(node: DisplayNode, around: DisplayNode): boolean {
  for (let at: DisplayNode | null = node; at; at = at.parent) if (at === around) return true;
  return false;
}

/** The interface's one root; the client puts it on the stage. */
export const Root = new RootComponent();
