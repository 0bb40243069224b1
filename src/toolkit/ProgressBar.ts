import { Pointer, type PointerInfo, Tween } from '../engine';
import { Component } from './Component';
import type { ComponentDef, UseChild } from './format';
import { Packages } from './Packages';
import type { BuildContext, UiObject } from './UiObject';

/**
 * Shows a value as the length of its child `bar` (or `bar_v`, upright), and as text in `title`.
 */
export class ProgressBar extends Component {
  private current = 0;
  private most = 100;
  private titleAs: NonNullable<ComponentDef['titleAs']> = 'percent';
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
    return this.most;
  }

  set max(value: number) {
    this.most = value;
    this.show();
  }

  /** Where the bar stands while it glides. */
  get shownValue(): number {
    return this.current;
  }

  set shownValue(value: number) {
    this.current = value;
    this.show();
  }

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

  override useAs(def: UseChild, context: BuildContext): void {
    super.useAs(def, context);
    if (def.max !== undefined) this.max = def.max;
    if (def.value !== undefined) this.value = def.value;
  }

  override dispose(): void {
    Tween.kill(this);
    super.dispose();
  }

  protected get part(): number {
    return this.most > 0 ? Math.min(Math.max(this.current / this.most, 0), 1) : 0;
  }

  protected override constructFrom(def: ComponentDef): void {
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
    const upright = this.getChild('bar_v');
    if (bar) this.setLength(bar, 'width', this.width - this.insetX);
    if (upright) {
      const room = this.height - this.insetY;
      const bottom = upright.y + upright.height;
      this.setLength(upright, 'height', room);
      upright.y = bottom - upright.height;
    }
    const title = this.getChild('title');
    if (title) title.text = this.describe();
  }

  private setLength(bar: UiObject, side: 'width' | 'height', room: number): void {
    const length = Math.round(room * this.part);
    bar.hideBy(1 << 20, length <= 0);
    bar[side] = Math.max(length, 1);
  }

  private describe(): string {
    const value = Math.floor(this.current);
    switch (this.titleAs) {
      case 'value':
        return `${value}`;
      case 'max':
        return `${this.most}`;
      case 'value/max':
        return `${value}/${this.most}`;
      default:
        return `${Math.floor(this.part * 100)}%`;
    }
  }
}

/** A bar whose value the player sets by its child `grip`. Raises 'change' then. */
export class Slider extends ProgressBar {
  protected override constructFrom(def: ComponentDef): void {
    super.constructFrom(def);
    this.listen('down', this, this.onDown);
    this.listen('move', this, this.onDrag);
    this.listen('up', this, () => {
      this.held = false;
    });
  }

  private held = false;

  protected override show(): void {
    super.show();
    const grip = this.getChild('grip');
    if (grip) grip.x = (this.width - grip.width) * this.part;
  }

  private onDown(info: PointerInfo): void {
    Pointer.capture(this);
    this.held = true;
    this.onDrag(info);
  }

  private onDrag({ stageX, stageY }: PointerInfo): void {
    if (!this.held) return;
    const grip = this.getChild('grip')?.width ?? 0;
    const part = (this.fromStage(stageX, stageY).x - grip / 2) / Math.max(this.width - grip, 1);
    const value = Math.round(Math.min(Math.max(part, 0), 1) * this.max);
    if (value === this.value) return;
    this.value = value;
    this.raise('change', this);
  }
}

Packages.kinds.set('progress', ProgressBar);
Packages.kinds.set('slider', Slider);
