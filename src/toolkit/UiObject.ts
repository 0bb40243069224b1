import { DisplayNode, type PointerInfo, type Rect } from '../engine';
import type { Controller } from './Controller';
import type { ChildBase, PinDef } from './format';
import { updateGrey } from './grey';

/** What an object needs to know about the component that contains it. */
export interface BuildContext {
  /** Name of the package that contains the layout. */
  pack: string;
  classes?: ClassMap;
  controller(name: string): Controller | null;
}

/** The classes that one window uses for its components, by address. Other windows may use different classes. */
export type ClassMap = Map<string, new () => UiObject>;

/** Places objects again when the size or visibility of one of them changes. */
export interface Arranger {
  arrange(): void;
}

/** Reasons why an object can be hidden, as bits for `setHiddenBy`. */
export const HIDDEN_BY = {
  /** The object's group is hidden. */
  group: 1,
  /** The object is the bar of a progress bar whose value is 0. */
  emptyBar: 2,
  /** A page of a controller hides the object. Each further controller uses the next bit. */
  firstController: 4,
} as const;

const NO_PIN: PinDef = Object.freeze({});

/**
 * The base of all objects of the interface. It has a size of its own: a new size doesn't scale the objects in it. It
 * can keep its place at the edges of its parent, and it takes clicks.
 */
export class UiObject extends DisplayNode {
  /** The edges of the parent from which the object keeps its distance. */
  pin: PinDef = NO_PIN;
  /** Text that is shown while the pointer rests on the object. */
  tooltip = '';
  /** Size in the layout. */
  sourceWidth = 0;
  sourceHeight = 0;
  minWidth = 0;
  minHeight = 0;
  /** The area in which the object can be dragged, in its parent's units; null for the whole stage. */
  dragBounds: Rect | null = null;
  /** The list or group that places the object; null for none. */
  arranger: Arranger | null = null;
  /** Whether the object is drawn in grey. Change it by `grayed`. */
  isGray = false;

  /** The size that was last set. It can be smaller than the real size because of `minWidth` and `minHeight`. */
  askedWidth = 0;
  askedHeight = 0;

  private boxWidth = 0;
  private boxHeight = 0;
  /** The point around which the object is scaled and rotated, as a share of its size. */
  private pivotX = 0;
  private pivotY = 0;
  /** Whether x and y are the place of the pivot, not of the upper left corner. */
  private isAnchored = false;
  /** What code last set as `visible`. */
  private wantsVisible = true;
  /** Bits of `HIDDEN_BY`; 0 when nothing hides the object. */
  private hiddenBy = 0;
  private isEnabled = true;
  private isDraggable = false;

  override get width(): number {
    return this.boxWidth;
  }

  override set width(value: number) {
    this.resizeTo(value, this.boxHeight);
  }

  override get height(): number {
    return this.boxHeight;
  }

  override set height(value: number) {
    this.resizeTo(this.boxWidth, value);
  }

  /** Place of the upper left corner, or of the pivot if the layout says so. */
  override get x(): number {
    return super.x - this.offsetX;
  }

  override set x(value: number) {
    const before = super.x;
    super.x = value + this.offsetX;
    if (super.x !== before) this.onMoved();
  }

  override get y(): number {
    return super.y - this.offsetY;
  }

  override set y(value: number) {
    const before = super.y;
    super.y = value + this.offsetY;
    if (super.y !== before) this.onMoved();
  }

  /** Distance from `x` to the pivot; 0 if `x` is already the place of the pivot. */
  private get offsetX(): number {
    return this.isAnchored ? 0 : this.pivotX * this.boxWidth;
  }

  private get offsetY(): number {
    return this.isAnchored ? 0 : this.pivotY * this.boxHeight;
  }

  /**
   * Whether the object is shown. After `visible = true` it can still be false, while a group or page hides the object.
   */
  override get visible(): boolean {
    return super.visible;
  }

  override set visible(value: boolean) {
    this.wantsVisible = value;
    this.updateVisible();
  }

  /** Draws the object and everything in it in grey. It still takes clicks. */
  get grayed(): boolean {
    return this.isGray;
  }

  set grayed(value: boolean) {
    this.markGray(value);
    updateGrey(this);
  }

  /** A disabled object is grey and takes no clicks. */
  get enabled(): boolean {
    return this.isEnabled;
  }

  set enabled(value: boolean) {
    this.isEnabled = value;
    this.grayed = !value;
    this.touchable = value;
  }

  get draggable(): boolean {
    return this.isDraggable;
  }

  set draggable(value: boolean) {
    if (this.isDraggable === value) return;
    this.isDraggable = value;
    if (value) this.listen('down', this, this.startDrag);
    else this.unlisten('down', this, this.startDrag);
  }

  // Properties that only some kinds of objects have. The others ignore them.

  /** The text of a text field, or the title of a button or label. */
  get text(): string {
    return '';
  }

  set text(_value: string) {}

  /** Address of the object's picture. */
  get icon(): string {
    return '';
  }

  set icon(_value: string) {}

  get color(): string {
    return '';
  }

  set color(_value: string) {}

  get fontSize(): number {
    return 0;
  }

  set fontSize(_value: number) {}

  setXY(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  override setSize(value: number | { width?: number; height?: number }, height?: number): void {
    if (typeof value === 'number') this.resizeTo(value, height ?? value);
    else this.resizeTo(value.width ?? this.boxWidth, value.height ?? this.boxHeight);
  }

  /** Changes the size and raises 'size'. The upper left corner keeps its place, unless x and y mean the pivot. */
  resizeTo(width: number, height: number): void {
    this.askedWidth = width;
    this.askedHeight = height;
    const newWidth = Math.max(width, this.minWidth);
    const newHeight = Math.max(height, this.minHeight);
    const byX = newWidth - this.boxWidth;
    const byY = newHeight - this.boxHeight;
    if (byX === 0 && byY === 0) return;
    const { x, y } = this;
    this.boxWidth = newWidth;
    this.boxHeight = newHeight;
    if (this.pivotX !== 0 || this.pivotY !== 0) {
      this.pivot.set(this.pivotX * newWidth, this.pivotY * newHeight);
      super.x = x + this.offsetX;
      super.y = y + this.offsetY;
    }
    this.onResized(byX, byY);
    this.arranger?.arrange();
    this.raise('size');
  }

  /**
   * Sets the point around which the object is scaled and rotated, as a share of its size: 0.5, 0.5 is the middle. With
   * `isAnchored`, x and y become the place of this point.
   */
  setPivot(x: number, y: number, isAnchored = false): void {
    const place = { x: this.x, y: this.y };
    this.pivotX = x;
    this.pivotY = y;
    this.isAnchored = isAnchored;
    this.pivot.set(x * this.boxWidth, y * this.boxHeight);
    super.x = place.x + this.offsetX;
    super.y = place.y + this.offsetY;
  }

  /** Moves the object to the middle of its parent. */
  center(): void {
    const { parent } = this;
    if (!parent) return;
    this.setXY(
      Math.round((parent.width - this.boxWidth) / 2),
      Math.round((parent.height - this.boxHeight) / 2),
    );
  }

  onClick(owner: object, handler: (info: PointerInfo) => void): this {
    this.through = false;
    return this.listen('click', owner, handler);
  }

  offClick(owner: object, handler: (info: PointerInfo) => void): this {
    return this.unlisten('click', owner, handler);
  }

  /** Replaces all click handlers by this one. For rows of lists, which are filled again and again. */
  setClick(owner: object, handler: (info: PointerInfo) => void): this {
    this.unlistenAll('click');
    return this.onClick(owner, handler);
  }

  /** Hides the object for a reason of `HIDDEN_BY`, or ends that. The object is shown only when no reason is left. */
  setHiddenBy(reason: number, isHidden: boolean): void {
    this.hiddenBy = isHidden ? this.hiddenBy | reason : this.hiddenBy & ~reason;
    this.updateVisible();
  }

  /** Removes and destroys the object with everything in it. It can't be used any more. */
  dispose(): void {
    this.removeSelf();
    this.unlistenAll();
    if (this.destroyed) return;
    disposeChildren(this);
    this.destroy({ children: true });
  }

  override containsLocal(x: number, y: number): boolean {
    return !this.through && x >= 0 && y >= 0 && x < this.boxWidth && y < this.boxHeight;
  }

  /** Applies the attributes that all elements of a layout can have. */
  applyBase(def: ChildBase): void {
    this.name = def.name;
    this.sourceWidth = def.width;
    this.sourceHeight = def.height;
    this.resizeTo(def.width, def.height);
    if (def.pivot) this.setPivot(def.pivot[0], def.pivot[1], def.anchor);
    this.setXY(def.x, def.y);
    if (def.pin) this.pin = def.pin;
    if (def.scale) this.scale.set(def.scale[0], def.scale[1]);
    if (def.alpha !== undefined) this.alpha = def.alpha;
    if (def.rotation) this.angle = def.rotation;
    if (def.hidden) this.visible = false;
    if (def.touchable === false) this.touchable = false;
    if (def.tooltip) this.tooltip = def.tooltip;
    if (def.data !== undefined) this.data = def.data;
  }

  /** Sets `isGray`; in components also for all objects in them. `updateGrey` then draws the change. */
  markGray(value: boolean): void {
    this.isGray = value;
  }

  /** Called after the size has changed by `byX` and `byY`. */
  protected onResized(_byX: number, _byY: number): void {}

  protected onMoved(): void {}

  private updateVisible(): void {
    const visible = this.wantsVisible && this.hiddenBy === 0;
    if (super.visible === visible) return;
    super.visible = visible;
    this.arranger?.arrange();
  }

  private startDrag(info: PointerInfo): void {
    if (info.button === 0) dragging.begin(this, info);
  }
}

/** Disposes all interface objects in a node. Between them there can be plain nodes. */
function disposeChildren(node: DisplayNode): void {
  for (const child of [...node.children]) {
    if (child instanceof UiObject) child.dispose();
    else disposeChildren(child);
  }
}

/** Starts to drag an object. window/dragging.ts sets this function, because it needs `UiObject` itself. */
export const dragging: { begin(object: UiObject, info: PointerInfo): void } = { begin: () => {} };
