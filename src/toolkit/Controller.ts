import { Emitter } from '../engine';
import type { ControllerDef } from './format';

/** Whoever changes with the pages of a controller. */
export interface PageFollower {
  onPage(controller: Controller): void;
}

/**
 * The pages of a component. Turning to another page first changes the objects that follow it, then raises
 * 'change', and only when the page really is another one.
 */
export class Controller extends Emitter {
  readonly name: string;
  readonly pages: readonly string[];
  previousIndex = -1;

  private index: number;
  private readonly followers: PageFollower[] = [];

  constructor(def: ControllerDef) {
    super();
    this.name = def.name;
    this.pages = def.pages;
    this.index = def.selected ?? (def.pages.length > 0 ? 0 : -1);
  }

  get pageCount(): number {
    return this.pages.length;
  }

  /** −1 is no page. Numbers beyond the pages change nothing. */
  get selectedIndex(): number {
    return this.index;
  }

  set selectedIndex(value: number) {
    if (this.turn(value)) this.raise('change', this);
  }

  get selectedPage(): string {
    return this.pages[this.index] ?? '';
  }

  set selectedPage(name: string) {
    const index = this.pages.indexOf(name);
    if (index >= 0) this.selectedIndex = index;
  }

  /** Turns the page without a 'change' event. */
  setSilently(value: number): void {
    this.turn(value);
  }

  follow(follower: PageFollower): void {
    this.followers.push(follower);
    follower.onPage(this);
  }

  private turn(value: number): boolean {
    const index = Math.trunc(value);
    if (index === this.index || !(index >= -1 && index < this.pages.length)) return false;
    this.previousIndex = this.index;
    this.index = index;
    for (const follower of this.followers) follower.onPage(this);
    return true;
  }
}
