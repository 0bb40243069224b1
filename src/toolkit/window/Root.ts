import { Clock, type DisplayNode, Pointer, type PointerInfo, Stage, TextBridge } from '../../engine';
import { Component } from '../Component';
import { Shape } from '../Holder';
import { Packages } from '../Packages';
import { UiObject } from '../UiObject';
import { UiSettings } from '../UiSettings';

/** How long the pointer must rest on an object before its tooltip appears. */
const TOOLTIP_DELAY_MS = 300;
/** Distance between pointer and tooltip, below and above the pointer. */
const TOOLTIP_GAP = 16;
const TOOLTIP_GAP_ABOVE = 4;

/** Where a pop-up opens: below its target, above it, or below if there is enough space. */
export type PopupDirection = 'down' | 'up' | 'auto';

/** What `Root` and its users need to know about a window. `UiWindow` explains the members. */
export interface RootWindow extends Component {
  readonly modal: boolean;
  readonly hasClearBackground: boolean;
  readonly hasDarkBackground: boolean;
  readonly isShowing: boolean;
  readonly isBeingRead: boolean;
  readonly staysBelow: boolean;
  hide(): void;
  hideImmediately(): void;
  keepInPlace(): void;
  onClickOutside(): void;
}

interface Popup {
  object: UiObject;
  /** The object beside which the pop-up has opened; null if it has opened at the pointer. */
  target: DisplayNode | null;
  /** The window that contains the target; null for none. */
  window: RootWindow | null;
}

/**
 * Contains all windows, and above them the pop-ups, the tooltip and the waiting sign. A dark layer lies right below the
 * topmost modal window and takes all clicks beside that window. Without a modal window, it lies below the topmost window that
 * darkens the game (`hasDarkBackground`).
 */
class RootComponent extends Component {
  readonly modalLayer = new Shape();

  /** All open windows, the topmost one last. */
  private readonly windows: RootWindow[] = [];
  /** All open pop-ups, the latest one last. */
  private popups: Popup[] = [];
  private waitingSign: UiObject | null = null;
  /** How many callers of `showModalWait` haven't called `closeModalWait` yet. */
  private waitCount = 0;
  private tooltipView: UiObject | null = null;
  /** The object with a tooltip under the pointer; null for none. */
  private tooltipOwner: UiObject | null = null;
  /** When the tooltip appears; 0 once it has. */
  private tooltipAt = 0;
  /** Whether a finger has tapped the object. Its tooltip stays until the next press. */
  private isTooltipTapped = false;

  constructor() {
    super();
    this.name = 'interface';
    this.through = true;
    this.modalLayer.name = 'modal';
    this.modalLayer.through = false;
    this.fitStage();
    Stage.root.listen('resize', this, this.fitStage);
    Stage.root.listen('press', this, this.closePopupsOutside);
    Stage.root.listen('move', this, this.findTooltip);
    Stage.root.listen('click', this, this.showTappedTooltip);
    Stage.root.listen('leave', this, () => {
      if (!this.isTooltipTapped) this.setTooltipOwner(null);
    });
    Clock.onFrame(this, this.showDueTooltip);
  }

  get topWindow(): RootWindow | null {
    return this.windows[this.windows.length - 1] ?? null;
  }

  get hasModalWindow(): boolean {
    return this.windows.some((window) => window.modal);
  }

  get shownWindows(): readonly RootWindow[] {
    return this.windows;
  }

  /**
   * The window to which a node belongs: it contains the node or its pop-up, or it is modal and the node is the dark
   * layer behind it.
   */
  windowOf(node: DisplayNode): RootWindow | null {
    if (node === this.modalLayer) return this.windows.findLast(({ modal }) => modal) ?? null;
    const popup = this.popups.find(({ object }) => isWithin(node, object));
    if (popup) return popup.window;
    return this.windows.find((window) => isWithin(node, window)) ?? null;
  }

  /** Opens a window, or brings it to the front if it is open. */
  showWindow(window: RootWindow): void {
    const index = this.windows.indexOf(window);
    if (index >= 0) this.windows.splice(index, 1);
    else if (window.modal) this.closeInputs();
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
    const index = this.windows.indexOf(window);
    if (index < 0) return;
    this.windows.splice(index, 1);
    window.removeSelf();
    const popup = this.popups.find((other) => other.window === window);
    if (popup) this.hidePopup(popup.object);
    this.order();
  }

  /** Puts the dark layer below its window, and pop-ups and the waiting sign above all windows. */
  order(): void {
    const topModal = this.windows.findLast(({ modal }) => modal);
    const window = topModal ?? this.windows.findLast(({ hasDarkBackground }) => hasDarkBackground);
    this.modalLayer.removeSelf();
    if (window) {
      this.modalLayer.alpha = window.hasClearBackground ? 0 : 1;
      this.addChildAt(this.modalLayer, this.content.getChildIndex(window));
    }
    for (const { object } of this.popups) this.addChild(object);
    if (this.waitingSign?.parent) this.addChild(this.waitingSign);
  }

  /** Opens a pop-up beside `target`, or at the pointer. A click outside of it closes it. */
  showPopup(object: UiObject, target: DisplayNode | null = null, direction: PopupDirection = 'auto'): void {
    this.hidePopup(object);
    const opener = target ?? Pointer.nodeAt(Pointer.x, Pointer.y);
    this.popups.push({ object, target, window: this.windowOf(opener) });
    this.addChild(object);
    const { x, y } = target?.toStage(0, 0) ?? { x: Stage.pointerX, y: Stage.pointerY };
    const below = y + (target ? target.height : 0);
    const above = y - object.height;
    const hasSpaceBelow = below + object.height <= this.height;
    const opensUp = direction === 'up' || (direction === 'auto' && !hasSpaceBelow && above >= 0);
    const limit = (value: number, space: number) =>
      Math.round(Math.min(Math.max(value, 0), Math.max(space, 0)));
    object.setXY(
      limit(x, this.width - object.width),
      limit(opensUp ? above : below, this.height - object.height),
    );
  }

  /** Closes a pop-up and all that were opened after it; without an argument, all pop-ups. Raises 'closed' on each. */
  hidePopup(object: UiObject | null = null): void {
    const index = object ? this.popups.findIndex((popup) => popup.object === object) : 0;
    if (index < 0) return;
    const closed = this.popups.splice(index);
    for (const popup of closed) {
      popup.object.removeSelf();
      popup.object.raise('closed');
    }
  }

  isPopup(object: UiObject): boolean {
    return this.popups.some((popup) => popup.object === object);
  }

  /** Shows the waiting sign. It stays until each caller has also called `closeModalWait`. */
  showModalWait(): void {
    this.waitCount++;
    const { globalWaitUrl } = UiSettings;
    if (this.waitCount > 1 || !globalWaitUrl || !Packages.component(globalWaitUrl)) return;
    this.waitingSign ??= Packages.create(globalWaitUrl);
    if (!this.waitingSign) return;
    this.waitingSign.resizeTo(this.width, this.height);
    this.addChild(this.waitingSign);
  }

  closeModalWait(): void {
    if (this.waitCount === 0) return;
    this.waitCount--;
    if (this.waitCount === 0) this.waitingSign?.removeSelf();
  }

  showTooltip(text: string): void {
    if (!text || !Packages.component(UiSettings.tooltipUrl)) return;
    this.tooltipView ??= Packages.create(UiSettings.tooltipUrl);
    const view = this.tooltipView;
    if (!view) return;
    view.touchable = false;
    view.text = text;
    const title = view instanceof Component ? view.getChild('title') : null;
    // The view is as large as its text, with equal borders on opposite sides.
    if (title) view.setSize(title.width + title.x * 2, title.height + title.y * 2);
    this.addChild(view);
    view.setXY(
      tooltipPlace(Stage.pointerX, view.width, this.width),
      tooltipPlace(Stage.pointerY, view.height, this.height),
    );
  }

  hideTooltip(): void {
    this.tooltipView?.removeSelf();
  }

  private fitStage(): void {
    this.resizeTo(Stage.width, Stage.height);
    this.modalLayer.resizeTo(Stage.width, Stage.height);
    this.modalLayer.setLook({ color: UiSettings.modalColor });
    for (const window of this.windows) window.keepInPlace();
  }

  /** Closes what belongs to the windows below a new modal window, but would be drawn above it. */
  private closeInputs(): void {
    TextBridge.close();
    this.hidePopup();
  }

  /** Called when the player presses on `target`. Closes all pop-ups opened after the one that contains it. */
  private closePopupsOutside({ target }: PointerInfo): void {
    if (this.popups.length === 0) return;
    const containsPress = (popup: Popup) =>
      isWithin(target, popup.object) || (popup.target !== null && isWithin(target, popup.target));
    const lastKept = this.popups.findLastIndex(containsPress);
    const firstClosed = this.popups[lastKept + 1];
    if (firstClosed) this.hidePopup(firstClosed.object);
  }

  /** Finds the object under the pointer whose tooltip is to be shown. */
  private findTooltip({ target }: PointerInfo): void {
    let node: DisplayNode | null = target;
    while (node && !(node instanceof UiObject && node.tooltip)) node = node.parent;
    if (node !== this.tooltipOwner) this.setTooltipOwner(node as UiObject | null);
  }

  /** After a finger's tap, shows the tooltip immediately, unless the tap does something else. */
  private showTappedTooltip(): void {
    const { tooltipOwner } = this;
    if (Pointer.touchTolerance === 0 || !tooltipOwner || isClickable(tooltipOwner)) return;
    this.isTooltipTapped = true;
    this.tooltipAt = 0;
    this.showTooltip(tooltipOwner.tooltip);
  }

  private setTooltipOwner(object: UiObject | null): void {
    this.hideTooltip();
    this.isTooltipTapped = false;
    this.tooltipOwner = object;
    this.tooltipAt = Clock.now + TOOLTIP_DELAY_MS;
  }

  /** Shows the tooltip when the pointer has rested long enough. Runs every frame. */
  private showDueTooltip(): void {
    if (this.tooltipOwner && !this.tooltipOwner.onStage) this.setTooltipOwner(null);
    if (this.tooltipOwner === null || this.tooltipAt === 0 || Clock.now < this.tooltipAt) return;
    this.tooltipAt = 0;
    this.showTooltip(this.tooltipOwner.tooltip);
  }
}

/** Whether a click on an object does something: it is a button, or a row that can be clicked. */
function isClickable(object: UiObject): boolean {
  if (object.hasListener('click')) return true;
  for (let node: DisplayNode | null = object; node; node = node.parent) {
    if (node.hasListener('clickItem')) return true;
  }
  return false;
}

/** Place of a tooltip in one direction: after the pointer or, without enough space there, before it. */
function tooltipPlace(pointer: number, length: number, stageLength: number): number {
  const after = pointer + TOOLTIP_GAP;
  return after + length > stageLength ? Math.max(pointer - length - TOOLTIP_GAP_ABOVE, 0) : after;
}

function isWithin(node: DisplayNode, container: DisplayNode): boolean {
  for (let current: DisplayNode | null = node; current; current = current.parent) {
    if (current === container) return true;
  }
  return false;
}

/** The single root of the interface. The client adds it to the stage. */
export const Root = new RootComponent();
