import type { Component } from '../../toolkit';
import { Scope } from '../Scope';

/** A page of a window. Its listeners and timers run only while it is shown. */
export interface Page {
  /** `data` are the data with which the window was opened, if it was opened for this page. */
  show(data?: unknown): void;
  hide(): void;
}

/** Makes a page of a panel whose `initPanel` method both shows and hides it. */
export const pageOf = (panel: { initPanel(open: boolean): void }): Page => ({
  show: () => panel.initPanel(true),
  hide: () => panel.initPanel(false),
});

// biome-ignore lint/suspicious/noExplicitAny: a function can only extend an unknown class whose constructor accepts any arguments
type ComponentClass = new (...args: any[]) => Component;

/**
 * Creates the base class for a page of a window from the class that the build has generated:
 * `class RankPanel extends Panel(UI_RankPanel)`.
 *
 * Listeners, timers and countdowns that `onShown` starts through `scope` end when the page is hidden.
 */
export function Panel<Base extends ComponentClass>(base: Base) {
  return class Panel extends base implements Page {
    readonly scope = new Scope(this);
    isShown = false;

    /** Shows the page. If it is shown already, it is hidden first, so that `onShown` runs again. */
    show(data?: unknown): void {
      this.hide();
      this.isShown = true;
      this.onShown(data);
    }

    hide(): void {
      if (!this.isShown) return;
      this.isShown = false;
      this.onHide();
      this.scope.release();
    }

    override dispose(): void {
      this.hide();
      super.dispose();
    }

    /** Runs each time the page is shown. */
    onShown(_data?: unknown): void {}

    onHide(): void {}
  };
}
