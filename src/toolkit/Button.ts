import { type EventTypes, type NodeEvent, Pointer, type PointerInfo } from '../engine';
import type { Controller } from './Controller';
import type { ComponentDef, UseChild } from './format';
import { Label } from './Label';
import { Packages } from './Packages';
import type { BuildContext } from './UiObject';

/** `check` buttons are switched on and off by clicks; `radio` buttons are only switched on. */
type ButtonMode = 'common' | 'check' | 'radio';

/** For each state, pages of the controller `button` that can show it. The first page that the layout has is used. */
const PAGES = {
  up: ['up'],
  over: ['over', 'up'],
  down: ['down', 'over', 'up'],
  selected: ['selected', 'down', 'up'],
  selectedOver: ['selectedOver', 'selected', 'down', 'up'],
  disabled: ['disabled', 'up'],
} as const;

/** Plays the sounds of clicked buttons. The client sets `play`. */
export const clickSound: { play: (url: string) => void } = { play: () => {} };

/**
 * A button. When a check button, radio button or tab is clicked, it changes its state before the click handlers run. A
 * handler can change the state back.
 */
export class Button extends Label {
  mode: ButtonMode = 'common';
  /** Title and icon while the button is selected; '' for the usual ones. */
  selectedTitle = '';
  selectedIcon = '';
  /** Address of the sound of a click; '' for none. */
  sound = '';
  /** Scale while the button is pressed. */
  downScale = 1;

  private isSelected = false;
  private isOver = false;
  private isDown = false;
  /** Whether `downScale` is applied now. */
  private isScaled = false;
  private plainTitle = '';
  private plainIcon = '';
  /** The page that the button selects; null for none. */
  private page: { controller: Controller; index: number } | null = null;

  constructor() {
    super();
    for (const type of ['over', 'out', 'down', 'up'] as const) this.listen(type, this, this.onPointer);
  }

  override get title(): string {
    return this.plainTitle;
  }

  override set title(value: string) {
    this.plainTitle = value;
    this.updateTitle();
  }

  override get icon(): string {
    return this.plainIcon;
  }

  override set icon(value: string) {
    this.plainIcon = value;
    this.updateIcon();
  }

  /** Whether a check or radio button is on. Setting it raises no 'change'. */
  get selected(): boolean {
    return this.isSelected;
  }

  set selected(value: boolean) {
    if (this.mode === 'common' || this.isSelected === value) return;
    this.showSelected(value);
    if (this.page && value) this.page.controller.selectedIndex = this.page.index;
  }

  override get enabled(): boolean {
    return super.enabled;
  }

  override set enabled(value: boolean) {
    super.enabled = value;
    if (!value) {
      this.isOver = false;
      this.isDown = false;
    }
    this.updateState();
  }

  /** Makes the button look selected, whatever its mode. Lists use it for their rows. */
  showSelected(value: boolean): void {
    if (this.isSelected === value) return;
    this.isSelected = value;
    // Without a title or icon of its own for this state, the button keeps what a window has set in its children
    // directly.
    if (this.selectedTitle) this.updateTitle();
    if (this.selectedIcon) this.updateIcon();
    this.updateState();
  }

  /** Connects the button with a page: the button is selected when the page is, and the other way round. */
  bindPage(controller: Controller, index: number): void {
    if (this.mode === 'common') this.mode = 'radio';
    this.page = { controller, index };
    controller.addFollower(this);
  }

  onPage(controller: Controller): void {
    if (controller === this.page?.controller) this.selected = controller.selectedIndex === this.page.index;
  }

  /** Clicks the button by code, as if the player had clicked it. */
  click(): void {
    Pointer.clickNode(this);
  }

  override raise<Name extends NodeEvent<this>>(type: Name, event?: Partial<EventTypes<this>[Name]>): void {
    // Change the state first, so that the listeners find the new one.
    if (type === 'click') this.onClicked();
    super.raise(type, event);
  }

  override applyUse(def: UseChild, context: BuildContext): void {
    super.applyUse(def, context);
    if (def.selectedTitle) this.selectedTitle = def.selectedTitle;
    if (def.selectedIcon) this.selectedIcon = def.selectedIcon;
    const controller = def.page && context.controller(def.page.controller);
    if (controller && def.page) this.bindPage(controller, def.page.index);
    else if (def.checked) this.selected = true;
  }

  protected override applyKind(def: ComponentDef): void {
    if (def.button) {
      this.mode = def.button.mode;
      this.sound = def.button.sound ?? '';
      this.downScale = def.button.downScale ?? 1;
      if (this.downScale !== 1) this.setPivot(0.5, 0.5);
    }
    this.plainTitle = this.titleObject?.text ?? '';
    this.plainIcon = this.iconObject?.icon ?? '';
    this.updateState();
  }

  private onClicked(): void {
    if (this.sound) clickSound.play(this.sound);
    const canChange = this.mode === 'check' || (this.mode === 'radio' && !this.isSelected);
    if (!canChange) return;
    this.selected = !this.isSelected;
    this.raise('change', this);
  }

  private onPointer({ type }: PointerInfo): void {
    // 'out' also comes after the click has destroyed the button.
    if (this.destroyed) return;
    if (type === 'over') this.isOver = true;
    if (type === 'out') this.isOver = false;
    if (type !== 'over') this.isDown = type === 'down';
    this.updateState();
  }

  private updateTitle(): void {
    const { titleObject } = this;
    if (titleObject) titleObject.text = (this.isSelected && this.selectedTitle) || this.plainTitle;
  }

  private updateIcon(): void {
    const { iconObject } = this;
    if (iconObject) iconObject.icon = (this.isSelected && this.selectedIcon) || this.plainIcon;
  }

  private updateState(): void {
    if (this.downScale !== 1 && this.isScaled !== this.isDown) {
      const factor = this.isDown ? this.downScale : 1 / this.downScale;
      this.scale.set(this.scaleX * factor, this.scaleY * factor);
      this.isScaled = this.isDown;
    }
    const controller = this.getController('button');
    if (!controller) return;
    const page = PAGES[this.state].find((name) => controller.pages.includes(name));
    if (page) controller.selectedPage = page;
  }

  private get state(): keyof typeof PAGES {
    if (!this.enabled) return 'disabled';
    if (this.isSelected) return this.isOver ? 'selectedOver' : 'selected';
    if (this.isDown) return 'down';
    return this.isOver ? 'over' : 'up';
  }
}

Packages.kinds.set('button', Button);
