import { Emitter } from '../engine';
import type { ControllerDef } from './format';

/** Something that changes with the pages of a controller. */
export interface PageFollower {
  onPage(controller: Controller): void;
}

/**
 * Holds the current page of a component. A new page first changes the objects that depend on it; then the controller
 * raises 'change'. Selecting the current page again does nothing.
 */
export class Controller extends Emitter {
  readonly name: string;
  /** Names of the pages; pages without a name are ''. */
  readonly pages: readonly string[];
  /** The page before the current one; -1 for none. */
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

  /** Number of the current page; -1 for none. Numbers without a page are ignored. */
  get selectedIndex(): number {
    return this.index;
  }

  set selectedIndex(value: number) {
    if (this.setPage(value)) this.raise('change', this);
  }

  /** Name of the current page. Unknown names are ignored. */
  get selectedPage(): string {
    return this.pages[this.index] ?? '';
  }

  set selectedPage(name: string) {
    const index = this.pages.indexOf(name);
    if (index >= 0) this.selectedIndex = index;
  }

  /** Selects a page without raising 'change'. */
  setSilently(value: number): void {
    this.setPage(value);
  }

  /** Calls `onPage` of the follower now and at every new page. */
  addFollower(follower: PageFollower): void {
    this.followers.push(follower);
    follower.onPage(this);
  }

  /** Returns whether the page has changed. */
  private setPage(value: number): boolean {
    const index = Math.trunc(value);
    const exists = index >= -1 && index < this.pages.length;
    if (!exists || index === this.index) return false;
    this.previousIndex = this.index;
    this.index = index;
    for (const follower of this.followers) follower.onPage(this);
    return true;
  }
}
