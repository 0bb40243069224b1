import type { Component } from '../../toolkit';
import { Scope } from '../Scope';

/** A page of a window that works only while it is seen. */
export interface Page {
  /** `data` is what the window was opened with, when it was opened for this page. */
  show(data?: unknown): void;
  hide(): void;
}

/** Makes a page of a panel that opens and closes by one method. */
export const pageOf = (panel: { initPanel(open: boolean): void }): Page => ({
  show: () => panel.initPanel(true),
  hide: () => panel.initPanel(false),
});

// biome-ignore lint/suspicious/noExplicitAny: only a class that may take anything can be extended unseen
type ComponentClass = new (...args: any[]) => Component;

/**
 * Makes a part of a window out of its generated class: `class RankPanel extends Panel(UI_RankPanel)`. What it
 * starts in `onShown` through `scope` ends when it is hidden.
 */
export function Panel<Base extends ComponentClass>(base: Base) {
  return class Panel extends base implements Page {
    readonly scope = new Scope(this);
    isShown = false;

    /** Begins anew when it is shown already. */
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

    /** Each time it is shown: listen, and show what there is. */
    onShown(_data?: unknown): void {}

    onHide(): void {}
  };
}
