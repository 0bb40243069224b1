import { BagModel } from '../model/item/BagModel';

/** Recognises double clicks on items. */
export class DoubleClick {
  /** Id of the item that was clicked last; 0 after a double click. */
  private lastId = 0;
  /** Time of that click, in milliseconds; 0 after a double click. */
  private lasttm = 0;

  /** Remembers a click on an item. Returns whether it completes a double click. */
  noteClick(id: number): boolean {
    const now = Date.now();
    const isSecond = this.lastId === id && this.lasttm > 0 && now - this.lasttm <= BagModel.doubletm;
    this.lastId = isSecond ? 0 : id;
    this.lasttm = isSecond ? 0 : now;
    return isSecond;
  }
}
