import type { List, UiObject } from '../../../toolkit';
import { ClickGuard } from '../../../ui/ClickGuard';
import type { TradeRecord } from './TradeRecord';

/** A row that shows a listing; `isSteady` says whether a click can mean it. */
export interface ListingCell {
  updateCell(record: TradeRecord, isSteady: () => boolean): void;
}

/**
 * A list of things for sale that changes while the player looks at it. What he sees stays in its place as far as
 * that is possible, and what has to move takes no clicks for a moment.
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

  /** Shows what the player has asked for, from the top. */
  show(records: readonly TradeRecord[]): void {
    this.clickGuard.clear();
    this.records = records;
    this.list.numItems = records.length;
    this.list.scrollToTop();
  }

  /** Shows what has become of the same by itself. */
  renew(records: readonly TradeRecord[]): void {
    const before = this.places();
    this.records = records;
    this.list.numItems = records.length;
    this.holdView(before);
    for (const [id, y] of this.places()) if (before.get(id) !== y) this.clickGuard.noteChange(id);
  }

  /** A scrolled list keeps the first row that is still there where it was. */
  private holdView(before: ReadonlyMap<number, number>): void {
    const { list, records } = this;
    if (list.scrolled === 0) return;
    const indexes = new Map(records.map(({ id }, i) => [id, i]));
    const kept = [...before].find(([id]) => indexes.has(id));
    const height = list.getItem(list.childIndexToItemIndex(0))?.height ?? 0;
    if (!kept || height === 0) return;
    const [id, y] = kept;
    list.scrollBy((indexes.get(id) ?? 0) * (height + list.gap) - y - list.scrolled);
  }

  /** How far below the upper edge the listings stand that are seen, by their numbers. */
  private places(): Map<number, number> {
    const { list, records } = this;
    const places = new Map<number, number>();
    for (let child = 0; ; child++) {
      const index = list.childIndexToItemIndex(child);
      const cell = index < 0 ? null : list.getItem(index);
      if (!cell) break;
      const y = cell.y - list.scrolled;
      if (y + cell.height > 0 && y < list.viewLength) places.set(records[index].id, y);
    }
    return new Map([...places].sort(([, a], [, b]) => a - b));
  }
}
