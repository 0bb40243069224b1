import type { List, UiObject } from '../../../toolkit';
import { ClickGuard } from '../../../ui/ClickGuard';
import type { TradeRecord } from './TradeRecord';

/** A row that shows something for sale. */
export interface ListingCell {
  /** `acceptsClicks` returns false for a moment after the row has moved: the player may have meant another one. */
  updateCell(record: TradeRecord, acceptsClicks: () => boolean): void;
}

/**
 * A list of things for sale that changes while the player looks at it. The visible rows stay in their places if that is
 * possible. Rows that have to move ignore clicks for a moment.
 */
export class ListingRows {
  private records: readonly TradeRecord[] = [];
  private readonly clickGuard = new ClickGuard<number>();

  constructor(private readonly list: List) {
    list.itemRenderer = (i, cell) => {
      const record = this.records[i];
      (cell as UiObject & ListingCell).updateCell(record, () => this.clickGuard.allows(record.id));
    };
  }

  /** Shows another list, and scrolls to its top. */
  show(records: readonly TradeRecord[]): void {
    this.clickGuard.clear();
    this.records = records;
    this.list.numItems = records.length;
    this.list.scrollToTop();
  }

  /** Shows changes that arrive while the player looks at the list, without moving the rows if possible. */
  renew(records: readonly TradeRecord[]): void {
    const oldPositions = this.findPositions();
    this.records = records;
    this.list.numItems = records.length;
    this.keepInPlace(oldPositions);
    for (const [id, y] of this.findPositions()) {
      if (oldPositions.get(id) !== y) this.clickGuard.noteChange(id);
    }
  }

  /** Scrolls the list so that the first row that was visible before, and still exists, stays where it was. */
  private keepInPlace(oldPositions: ReadonlyMap<number, number>): void {
    const { list, records } = this;
    // A list that isn't scrolled stays at its top.
    if (list.scrolled === 0) return;
    const indexes = new Map(records.map(({ id }, i) => [id, i]));
    const keptRow = [...oldPositions].find(([id]) => indexes.has(id));
    const rowHeight = list.getItem(list.childIndexToItemIndex(0))?.height ?? 0;
    if (!keptRow || rowHeight === 0) return;
    const [id, oldY] = keptRow;
    const newY = (indexes.get(id) ?? 0) * (rowHeight + list.gap) - list.scrolled;
    list.scrollBy(newY - oldY);
  }

  /** The positions of the visible rows from top to bottom: pixels below the upper edge of the list, by record id. */
  private findPositions(): Map<number, number> {
    const { list, records } = this;
    const positions = new Map<number, number>();
    for (let child = 0; ; child++) {
      const index = list.childIndexToItemIndex(child);
      const cell = index < 0 ? null : list.getItem(index);
      if (!cell) break;
      const y = cell.y - list.scrolled;
      const isVisible = y + cell.height > 0 && y < list.viewLength;
      if (isVisible) positions.set(records[index].id, y);
    }
    return new Map([...positions].sort(([, a], [, b]) => a - b));
  }
}
