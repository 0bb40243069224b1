import { Pointer, type PointerInfo, Tween } from '../engine';
import { Component } from './Component';
import type { ComponentDef, UseChild } from './format';
import { Packages } from './Packages';
import { type BuildContext, HIDDEN_BY, type UiObject } from './UiObject';

/**
 * Shows a value by the width of its child `bar` or the height of its child `bar_v`, and as text in its child `title`.
 */
export class ProgressBar extends Component {
  private current = 0;
  private maximum = 100;
  private titleAs: NonNullable<ComponentDef['titleAs']> = 'percent';
  /** How much wider the component is than its full bar. */
  private insetX = 0;
  private insetY = 0;

  get value(): number {
    return this.current;
  }

  set value(value: number) {
    Tween.kill(this);
    this.shownValue = value;
  }

  get max(): number {
    return this.maximum;
  }

  set max(value: number) {
    this.maximum = value;
    this.show();
  }

  /** The value that the bar shows now. `tweenValue` changes it step by step. */
  get shownValue(): number {
    return this.current;
  }

  set shownValue(value: number) {
    this.current = value;
    this.show();
  }

  /** Moves the bar to a new value. */
  tweenValue(value: number, milliseconds: number): void {
    Tween.to(this as ProgressBar, { shownValue: value }, milliseconds);
  }

  override get text(): string {
    return this.getChild('title')?.text ?? '';
  }

  override set text(value: string) {
    const title = this.getChild('title');
    if (title) title.text = value;
  }

  override applyUse(def: UseChild, context: BuildContext): void {
    super.applyUse(def, context);
    if (def.max !== undefined) this.max = def.max;
    if (def.value !== undefined) this.value = def.value;
  }

  override dispose(): void {
    Tween.kill(this);
    super.dispose();
  }

  /** The value as a share of the maximum, from 0 to 1. */
  protected get part(): number {
    return this.maximum > 0 ? Math.min(Math.max(this.current / this.maximum, 0), 1) : 0;
  }

  protected override applyKind(def: ComponentDef): void {
    if (def.titleAs) this.titleAs = def.titleAs;
    this.insetX = this.width - (this.getChild('bar')?.width ?? 0);
    this.insetY = this.height - (this.getChild('bar_v')?.height ?? 0);
    this.show();
  }

  protected override onResized(byX: number, byY: number): void {
    super.onResized(byX, byY);
    this.show();
  }

  protected show(): void {
    const bar = this.getChild('bar');
    if (bar) this.setLength(bar, 'width', this.width - this.insetX);
    const verticalBar = this.getChild('bar_v');
    if (verticalBar) {
      // A vertical bar grows upwards, so its lower edge stays in place.
      const bottom = verticalBar.y + verticalBar.height;
      this.setLength(verticalBar, 'height', this.height - this.insetY);
      verticalBar.y = bottom - verticalBar.height;
    }
    const title = this.getChild('title');
    if (title) title.text = this.describe();
  }

  /** Hides an empty bar: a picture with borders can't have the length 0. */
  private setLength(bar: UiObject, side: 'width' | 'height', fullLength: number): void {
    const length = Math.round(fullLength * this.part);
    bar.setHiddenBy(HIDDEN_BY.emptyBar, length <= 0);
    bar[side] = Math.max(length, 1);
  }

  private describe(): string {
    const value = Math.floor(this.current);
    switch (this.titleAs) {
      case 'value':
        return `${value}`;
      case 'max':
        return `${this.maximum}`;
      case 'value/max':
        return `${value}/${this.maximum}`;
      default:
        return `${Math.floor(this.part * 100)}%`;
    }
  }
}

/**
 * A bar whose value the player sets by dragging. Its child `grip` shows the place. Raises 'change' for the player's
 * values.
 */
export class Slider extends ProgressBar {
  private isHeld = false;

  protected override applyKind(def: ComponentDef): void {
    super.applyKind(def);
    this.listen('down', this, this.onDown);
    this.listen('move', this, this.onDrag);
    this.listen('up', this, this.onUp);
  }

  protected override show(): void {
    super.show();
    const grip = this.getChild('grip');
    if (grip) grip.x = (this.width - grip.width) * this.part;
  }

  private onDown(info: PointerInfo): void {
    Pointer.capture(this);
    this.isHeld = true;
    this.onDrag(info);
  }

  private onUp(): void {
    this.isHeld = false;
  }

  private onDrag({ stageX, stageY }: PointerInfo): void {
    if (!this.isHeld) return;
    const gripWidth = this.getChild('grip')?.width ?? 0;
    const gripX = this.fromStage(stageX, stageY).x - gripWidth / 2;
    const part = gripX / Math.max(this.width - gripWidth, 1);
    const value = Math.round(Math.min(Math.max(part, 0), 1) * this.max);
    if (value === this.value) return;
    this.value = value;
    this.raise('change', this);
  }
}

Packages.kinds.set('progress', ProgressBar);
Packages.kinds.set('slider', Slider);
