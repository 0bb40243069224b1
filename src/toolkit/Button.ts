import { Pointer, type PointerInfo } from '../engine';
import type { Controller } from './Controller';
import type { ComponentDef, UseChild } from './format';
import { Label } from './Label';
import { Packages } from './Packages';
import type { BuildContext } from './UiObject';

type ButtonMode = 'common' | 'check' | 'radio';

/** Pages of a button's controller `button`; the next one of the list stands in for one that is missing. */
const LOOKS = {
  up: ['up'],
  over: ['over', 'up'],
  down: ['down', 'over', 'up'],
  selected: ['selected', 'down', 'up'],
  selectedOver: ['selectedOver', 'selected', 'down', 'up'],
  disabled: ['disabled', 'up'],
} as const;

/** Heard by whoever plays the click sounds. */
export const clickSound: { play: (url: string) => void } = { play: () => {} };

/**
 * Something to click. A check or radio button has its new state, and a tab's page is turned, before the
 * click handlers run; they may take it back.
 */
export class Button extends Label {
  mode: ButtonMode = 'common';
  selectedTitle = '';
  selectedIcon = '';
  sound = '';
  /** How much smaller the button is while pressed; 1 for none. */
  downScale = 1;

  private isSelected = false;
  private isOver = false;
  private isDown = false;
  private isShrunk = false;
  private plainTitle = '';
  private plainIcon = '';
  private page: { controller: Controller; index: number } | null = null;

  constructor() {
    super();
    for (const type of ['over', 'out', 'down', 'up'] as const) this.listen(type, this, this.onTouch);
  }

  override get title(): string {
    return this.plainTitle;
  }

  override set title(value: string) {
    this.plainTitle = value;
    this.putTitle();
  }

  override get icon(): string {
    return this.plainIcon;
  }

  override set icon(value: string) {
    this.plainIcon = value;
    this.putIcon();
  }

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
    if (!value) this.isOver = this.isDown = false;
    this.showLook();
  }

  /** Only looks selected, as the rows of a list do whatever their mode. */
  showSelected(value: boolean): void {
    if (this.isSelected === value) return;
    this.isSelected = value;
    // What a window has put into the parts itself stays.
    if (this.selectedTitle) this.putTitle();
    if (this.selectedIcon) this.putIcon();
    this.showLook();
  }

  /** Ties the button to a page of a controller: each follows the other. */
  tieTo(controller: Controller, index: number): void {
    if (this.mode === 'common') this.mode = 'radio';
    this.page = { controller, index };
    controller.follow(this);
  }

  onPage(controller: Controller): void {
    if (controller === this.page?.controller) this.selected = controller.selectedIndex === this.page.index;
  }

  /** Does what a click of the player does. */
  click(): void {
    Pointer.clickNode(this);
  }

  override raise(type: string, event?: unknown): void {
    if (type === 'click') this.takeClick();
    super.raise(type, event);
  }

  override useAs(def: UseChild, context: BuildContext): void {
    super.useAs(def, context);
    if (def.selectedTitle) this.selectedTitle = def.selectedTitle;
    if (def.selectedIcon) this.selectedIcon = def.selectedIcon;
    const controller = def.page && context.controller(def.page.controller);
    if (controller && def.page) this.tieTo(controller, def.page.index);
    else if (def.checked) this.selected = true;
  }

  protected override constructFrom(def: ComponentDef): void {
    if (def.button) {
      this.mode = def.button.mode;
      this.sound = def.button.sound ?? '';
      this.downScale = def.button.downScale ?? 1;
      if (this.downScale !== 1) this.setPivot(0.5, 0.5);
    }
    this.plainTitle = this.titleObject?.text ?? '';
    this.plainIcon = this.iconObject?.icon ?? '';
    this.showLook();
  }

  private takeClick(): void {
    if (this.sound) clickSound.play(this.sound);
    if (this.mode === 'common' || (this.mode === 'radio' && this.isSelected)) return;
    this.selected = !this.isSelected;
    this.raise('change', this);
  }

  private onTouch({ type }: PointerInfo): void {
    // The pointer may leave a button that its click has taken away.
    if (this.destroyed) return;
    if (type === 'over') this.isOver = true;
    else if (type === 'out') this.isOver = this.isDown = false;
    else this.isDown = type === 'down';
    this.showLook();
  }

  private putTitle(): void {
    const { titleObject } = this;
    if (titleObject) titleObject.text = (this.isSelected && this.selectedTitle) || this.plainTitle;
  }

  private putIcon(): void {
    const { iconObject } = this;
    if (iconObject) iconObject.icon = (this.isSelected && this.selectedIcon) || this.plainIcon;
  }

  private showLook(): void {
    if (this.downScale !== 1 && this.isShrunk !== this.isDown) {
      const by = this.isDown ? this.downScale : 1 / this.downScale;
      this.scale.set(this.scaleX * by, this.scaleY * by);
      this.isShrunk = this.isDown;
    }
    const controller = this.getController('button');
    if (!controller) return;
    const page = LOOKS[this.currentLook()].find((name) => controller.pages.includes(name));
    if (page) controller.selectedPage = page;
  }

  private currentLook(): keyof typeof LOOKS {
    if (!this.enabled) return 'disabled';
    if (this.isSelected) return this.isOver ? 'selectedOver' : 'selected';
    if (this.isDown) return 'down';
    return this.isOver ? 'over' : 'up';
  }
}

Packages.kinds.set('button', Button);
