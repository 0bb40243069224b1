import type { List, UiObject } from '../toolkit';

/** Two arrows that move a row of cards by steps; each is there only while there is more on its side. */
export class StepArrows {
  private row: List | null = null;

  constructor(
    private readonly back: UiObject,
    private readonly on: UiObject,
    step: number,
  ) {
    back.onClick(this, () => this.row?.scrollBy(-step, { animated: true }));
    on.onClick(this, () => this.row?.scrollBy(step, { animated: true }));
  }

  /** Moves this row from now on; to be told also when its cards have changed. */
  follow(row: List): void {
    if (row !== this.row) {
      this.row?.unlisten('scroll', this, this.show);
      this.row = row;
      row.listen('scroll', this, this.show);
    }
    this.show();
  }

  private show(): void {
    const { row, back, on } = this;
    if (!row) return;
    back.visible = row.scrolled >= 1;
    on.visible = !row.atEnd;
  }
}
