import { DisplayNode, type PointerInfo, type Rect } from '../engine';
import type { Controller } from './Controller';
import type { ChildBase, PinDef } from './format';
import { updateGrey } from './grey';

/** What an object needs to know of the component that it is built into. */
export interface BuildContext {
  /** Name of the package whose layouts are being read. */
  pack: string;
  classes?: ClassMap;
  controller(name: string): Controller | null;
}

/** Classes that one window builds components with, by address, whatever others use. */
export type ClassMap = Map<string, new () => UiObject>;

/** Whoever places this object anew when its size or visibility changes. */
export interface Arranger {
  arrange(): void;
  memberMoved?(): void;
}

const NO_PIN: PinDef = Object.freeze({});

/**
 * The base of everything in the interface: a display node with a size of its own that never scales what it
 * holds, a place in the layout around it, and clicks.
 */
export class UiObject extends DisplayNode {
  /** Edges of the parent that the object keeps its distance to. */
  pin: PinDef = NO_PIN;
  /** Text shown while the pointer rests on the object. */
  tooltip = '';
  /** Size the layout gives. */
  sourceWidth = 0;
  sourceHeight = 0;
  minWidth = 0;
  minHeight = 0;
  /** Where the object may be dragged to, in its parent's units. */
  dragBounds: Rect | null = null;
  arranger: Arranger | null = null;
  /** Set by `grayed`; read by the one who greys whole branches at once. */
  isGray = false;

  /** Size last asked for, which the smallest size may have kept from being taken. */
  askedWidth = 0;
  askedHeight = 0;

  private boxWidth = 0;
  private boxHeight = 0;
  private pivotX = 0;
  private pivotY = 0;
  private anchored = false;
  private wantsVisible = true;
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

  /** The top left corner, or the pivot when the layout anchors the object there. */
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

  private get offsetX(): number {
    return this.anchored ? 0 : this.pivotX * this.boxWidth;
  }

  private get offsetY(): number {
    return this.anchored ? 0 : this.pivotY * this.boxHeight;
  }

  /** Whether the object shows; groups and controller pages may hide it although code wants it seen. */
  override get visible(): boolean {
    return super.visible;
  }

  override set visible(value: boolean) {
    this.wantsVisible = value;
    this.applyVisible();
  }

  /** Greys the object and what it holds, and nothing else: it still answers clicks. */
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

  /** The text that stands for the object: a label's title, a field's text. */
  get text(): string {
    return '';
  }

  set text(_value: string) {}

  /** Address of the picture that stands for the object. */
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

  /** Point that scale and rotation turn around, as parts of the size; `anchor` makes x and y mean it too. */
  setPivot(x: number, y: number, anchor = false): void {
    const at = { x: this.x, y: this.y };
    this.pivotX = x;
    this.pivotY = y;
    this.anchored = anchor;
    this.pivot.set(x * this.boxWidth, y * this.boxHeight);
    super.x = at.x + this.offsetX;
    super.y = at.y + this.offsetY;
  }

  /** Puts the object into the middle of its parent. */
  center(): void {
    const around = this.parent;
    if (!around) return;
    this.setXY(
      Math.round((around.width - this.boxWidth) / 2),
      Math.round((around.height - this.boxHeight) / 2),
    );
  }

  onClick(owner: object, handler: (info: PointerInfo) => void): this {
    this.through = false;
    return this.listen('click', owner, handler);
  }

  offClick(owner: object, handler: (info: PointerInfo) => void): this {
    return this.unlisten('click', owner, handler);
  }

  /** Makes this the one click handler, as rows need that are filled again and again. */
  setClick(owner: object, handler: (info: PointerInfo) => void): this {
    this.unlistenAll('click');
    return this.onClick(owner, handler);
  }

  /** Whether a page or a group keeps the object hidden; each speaks for itself by a bit of its own. */
  hideBy(reason: number, hidden: boolean): void {
    this.hiddenBy = hidden ? this.hiddenBy | reason : this.hiddenBy & ~reason;
    this.applyVisible();
  }

  /** Takes the object off the display for good. */
  dispose(): void {
    this.removeSelf();
    this.unlistenAll();
    if (this.destroyed) return;
    disposeParts(this);
    this.destroy({ children: true });
  }

  override containsLocal(x: number, y: number): boolean {
    return !this.through && x >= 0 && y >= 0 && x < this.boxWidth && y < this.boxHeight;
  }

  /** Takes what every kind of layout element may say. */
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

  /** Marks the object, and in components all that it holds. */
  markGray(value: boolean): void {
    this.isGray = value;
  }

  protected onResized(_byX: number, _byY: number): void {}

  protected onMoved(): void {}

  private applyVisible(): void {
    const visible = this.wantsVisible && this.hiddenBy === 0;
    if (super.visible === visible) return;
    super.visible = visible;
    this.arranger?.arrange();
  }

  private startDrag(info: PointerInfo): void {
    if (info.button === 0) dragging.begin(this, info);
  }
}

/** Disposes the interface objects in a node, however deep they lie. */
function disposeParts(node: DisplayNode): void {
  for (const child of [...node.children]) {
    if (child instanceof UiObject) child.dispose();
    else disposeParts(child);
  }
}

/** Set by the drag service, which needs this class itself. */
export const dragging: { begin(object: UiObject, info: PointerInfo): void } = { begin: () => {} };
