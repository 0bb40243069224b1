import { BagModel } from '../model/item/BagModel';

/** Tells the second click on the same item from the first. */
export class DoubleClick {
  private lastId = 0;
  private lasttm = 0;

  /** The click is the second one, soon after the first; the next one is a first again. */
  noteClick(id: number): boolean {
    const now = Date.now();
    const isPair = this.lastId === id && this.lasttm > 0 && now - this.lasttm <= BagModel.doubletm;
    this.lastId = isPair ? 0 : id;
    this.lasttm = isPair ? 0 : now;
    return isPair;
  }
}
