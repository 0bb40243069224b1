import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import type { Scope } from '../core/Scope';
import type { Page } from '../core/windows/Panel';
import { RedPointManager } from '../model/red/RedPointManager';
import type { Controller, UiObject } from '../toolkit';
import { followLevel } from './followLevel';

/** A tab of a window. */
interface Tab {
  /** The page that the tab shows. Several tabs may share one. */
  page?: Page;
  button?: UiObject & { readonly m_isred: Controller };
  /**
   * Whether the player may open the tab now. If he may not and `tells` is true, the function also tells him the reason.
   */
  isOpen?: (tells: boolean) => boolean;
  /** Whether the button is hidden until the player may open the tab. */
  isHidden?: boolean;
  /** Decides when the button has a red dot: the id of a group of red points, or a function that `refresh` calls. */
  red?: number | (() => boolean);
}

/** Index of the shown tab while the window is closed. */
const NONE = -1;

/**
 * Creates the function `isOpen` of a tab that has a row in the table of opening rules. `tab` is the tab's number in
 * this table.
 */
export const byRule =
  (window: number, tab: number) =>
  (tells: boolean): boolean =>
    ViewOpenManager.ins().isOpenByWinId(window, tab, -1, tells);

/**
 * The index of the tab that a window's opening data name, or null if they name none. The data count tabs from 1:
 * `{ tab: 1 }` and `[1]` both mean index 0.
 */
export function askedTab(data: unknown): number | null {
  const [first] = Array.isArray(data) ? data : [(data as { tab?: unknown } | null | undefined)?.tab];
  const tab = Number(first ?? Number.NaN);
  return Number.isNaN(tab) ? null : Math.max(tab - 1, 0);
}

/**
 * The tabs of a window. The window creates them in `InitUI`, calls `open` in `onShown`, and `reopen` in `onReopened`.
 * Everything else happens here: a click shows another page and hides the old one, and a tab that isn't open yet tells
 * the player why. When the window closes, its `scope` ends the tabs, too.
 */
export class Tabs {
  private shown = NONE;
  private isOpen = false;

  /** Each page of `controller` belongs to one tab. The buttons of the layout change the page. */
  constructor(
    private readonly controller: Controller,
    private readonly tabs: readonly Tab[],
  ) {
    controller.listen('change', this, this.onPageChange);
  }

  /** Index of the shown tab; −1 for none. */
  get current(): number {
    return this.shown;
  }

  /** Shows the tab that the opening data name, or else the first tab that is open. */
  open(scope: Scope, data?: unknown, tab = askedTab(data) ?? 0): void {
    this.isOpen = true;
    scope.onRelease(() => this.close());
    this.refresh();
    followLevel(scope, () => this.refresh());
    this.followRedPoints(scope);
    this.showTab(tab, data);
    if (this.shown !== NONE) return;
    const firstOpen = this.tabs.findIndex(({ isOpen }) => isOpen?.(false) ?? true);
    this.showTab(firstOpen, null);
  }

  /**
   * Shows the tab that the opening data name, in a window that is already open. If this tab is already shown, it is
   * shown anew only if the data hold more than its number.
   */
  reopen(data: unknown, tab = askedTab(data)): void {
    const hasMoreData = Object.keys(data ?? {}).length >= 2;
    if (tab === null || (tab === this.shown && !hasMoreData)) return;
    this.showTab(tab, data);
  }

  /** Shows a tab as if its button had been clicked. */
  turnTo(tab: number): void {
    if (tab !== this.shown) this.showTab(tab, null);
  }

  /** Updates which buttons are visible, and which have a red dot. */
  refresh(): void {
    for (const { button, isOpen, isHidden, red } of this.tabs) {
      if (!button) continue;
      if (isHidden && isOpen) button.visible = isOpen(false);
      if (typeof red === 'function') showRedDot(button, red());
    }
  }

  private followRedPoints(scope: Scope): void {
    const points = RedPointManager.ins();
    for (const { button, red } of this.tabs) {
      if (!button || typeof red !== 'number') continue;
      const show = (isRed: boolean) => showRedDot(button, isRed);
      points.registCaller(red, show, this);
      scope.onRelease(() => points.removeCaller(red, show));
    }
  }

  private onPageChange(): void {
    if (this.isOpen) this.turnTo(this.controller.selectedIndex);
  }

  /** Shows a tab, unless the player may not open it yet. */
  private showTab(index: number, data: unknown): void {
    const tab = this.tabs[index];
    const isAllowed = tab !== undefined && (tab.isOpen?.(true) ?? true);
    if (!isAllowed) {
      // A click has already changed the page of the controller. Change it back.
      this.controller.selectedIndex = this.shown;
      return;
    }
    this.tabs[this.shown]?.page?.hide();
    this.shown = index;
    this.controller.selectedIndex = index;
    tab.page?.show(data);
  }

  private close(): void {
    const page = this.tabs[this.shown]?.page;
    this.isOpen = false;
    this.shown = NONE;
    page?.hide();
  }
}

function showRedDot(button: NonNullable<Tab['button']>, isRed: boolean): void {
  button.m_isred.selectedIndex = isRed ? 1 : 0;
}
