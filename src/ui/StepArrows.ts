import type { List, UiObject } from '../toolkit';

/** Two arrow buttons that scroll a row of cards. An arrow is hidden when there are no more cards on its side. */
export class StepArrows {
  private row: List | null = null;

  /** `step` is the number of pixels that a click scrolls. */
  constructor(
    private readonly back: UiObject,
    private readonly forward: UiObject,
    step: number,
  ) {
    back.onClick(this, () => this.row?.scrollBy(-step, { animated: true }));
    forward.onClick(this, () => this.row?.scrollBy(step, { animated: true }));
  }

  /** Makes the arrows scroll this row. Call it again when the number of cards has changed. */
  follow(row: List): void {
    if (row !== this.row) {
      this.row?.unlisten('scroll', this, this.update);
      this.row = row;
      row.listen('scroll', this, this.update);
    }
    this.update();
  }

  private update(): void {
    const { row, back, forward } = this;
    if (!row) return;
    back.visible = row.scrolled >= 1;
    forward.visible = !row.atEnd;
  }
}
