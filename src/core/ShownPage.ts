/** A page of a window that works only while it is seen. */
export interface Page {
  show(): void;
  hide(): void;
}

/** Knows which page of a window is seen, and hides it when another takes its place. */
export class ShownPage {
  private page: Page | null = null;

  /** Turns to a page, or to none. */
  turnTo(page: Page | null): void {
    if (page === this.page) return;
    this.page?.hide();
    this.page = page;
    page?.show();
  }
}
