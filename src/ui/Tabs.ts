import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import type { Scope } from '../core/Scope';
import type { Page } from '../core/windows/Panel';
import { RedPointManager } from '../model/red/RedPointManager';
import type { Controller, UiObject } from '../toolkit';

/** A tab of a window. */
interface Tab {
  /** What it shows; several tabs may share a page. */
  page?: Page;
  button?: UiObject & { readonly m_isred: Controller };
  /** Whether the player may see it yet; `tells` says to him why not. */
  isOpen?: (tells: boolean) => boolean;
  /** The button isn't there before the tab opens. */
  isHidden?: boolean;
  /** When the button has a red mark: a group of red points, or a test that `refresh` asks. */
  red?: number | (() => boolean);
}

const NONE = -1;

/** The opening rule of a window's tab, by its number in the table of rules. */
export const byRule =
  (window: number, tab: number) =>
  (tells: boolean): boolean =>
    ViewOpenManager.ins().isOpenByWinId(window, tab, -1, tells);

/** The tab that opening data ask for, counted from 0: `{ tab: 1 }` and `[1]` both name the first. */
export function askedTab(data: unknown): number | null {
  const [first] = Array.isArray(data) ? data : [(data as { tab?: unknown } | null | undefined)?.tab];
  const tab = Number(first ?? Number.NaN);
  return Number.isNaN(tab) ? null : Math.max(tab - 1, 0);
}

/**
 * The tabs of a window, made in `InitUI`. `open` in `onShown` and `reopen` in `onReopened` are all that the
 * window does for them: the page that is left is hidden, a tab that isn't open yet says so while the old one
 * stays, and everything ends with the window's scope.
 */
export class Tabs {
  private shown = NONE;
  private isOpen = false;

  constructor(
    private readonly controller: Controller,
    private readonly tabs: readonly Tab[],
  ) {
    controller.listen('change', this, this.onTurned);
  }

  /** The tab that is seen; −1 for none. */
  get current(): number {
    return this.shown;
  }

  /** Shows the tab that the data ask for, or else the first. */
  open(scope: Scope, data?: unknown, tab = askedTab(data) ?? 0): void {
    this.isOpen = true;
    scope.onRelease(() => this.close());
    this.refresh();
    this.followRedPoints(scope);
    this.turn(tab, data);
    if (this.shown === NONE)
      this.turn(
        this.tabs.findIndex(({ isOpen }) => isOpen?.(false) ?? true),
        null,
      );
  }

  /** The window was asked for again while it shows. The tab that is seen begins anew only for more data. */
  reopen(data: unknown, tab = askedTab(data)): void {
    if (tab === this.shown && Object.keys(data ?? {}).length < 2) return;
    if (tab !== null) this.turn(tab, data);
  }

  /** Turns to a tab as a click does. */
  turnTo(tab: number): void {
    if (tab !== this.shown) this.turn(tab, null);
  }

  /** Shows which tabs are there, and which have a red mark. */
  refresh(): void {
    for (const { button, isOpen, isHidden, red } of this.tabs) {
      if (!button) continue;
      if (isHidden && isOpen) button.visible = isOpen(false);
      if (typeof red === 'function') mark(button, red());
    }
  }

  private followRedPoints(scope: Scope): void {
    const points = RedPointManager.ins();
    for (const { button, red } of this.tabs) {
      if (!button || typeof red !== 'number') continue;
      const show = (isRed: boolean) => mark(button, isRed);
      points.registCaller(red, show, this);
      scope.onRelease(() => points.removeCaller(red, show));
    }
  }

  private onTurned(): void {
    if (this.isOpen) this.turnTo(this.controller.selectedIndex);
  }

  private turn(index: number, data: unknown): void {
    const tab = this.tabs[index];
    const isAllowed = tab !== undefined && (tab.isOpen?.(true) ?? true);
    if (isAllowed) {
      this.tabs[this.shown]?.page?.hide();
      this.shown = index;
    }
    // After a refusal this turns back.
    this.controller.selectedIndex = this.shown;
    if (isAllowed) tab.page?.show(data);
  }

  private close(): void {
    const { page } = this.tabs[this.shown] ?? {};
    this.isOpen = false;
    this.shown = NONE;
    page?.hide();
  }
}

function mark(button: NonNullable<Tab['button']>, isRed: boolean): void {
  button.m_isred.selectedIndex = isRed ? 1 : 0;
}
