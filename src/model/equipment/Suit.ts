import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';

/** Returns the piece that a player wears in a slot. */
export type Worn = (slot: number) => SItem | undefined;

/** Returns the piece that the own player wears in a slot. */
export const ownWorn: Worn = (slot) => BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);

/**
 * Returns a function that finds the piece which another player wears in a slot. `equipment` is the list that the server
 * has sent.
 */
export function wornBy(equipment: ReadonlyMap<number, SItem>): Worn {
  const bySlot = new Map([...equipment.values()].map((item) => [item.getLocalInfo?.inventorytype, item]));
  return (slot) => bySlot.get(slot);
}

/** Number of pieces in a suit. */
export const PIECES = 6;

/** A suit: six pieces in neighbouring slots. A player who wears all of them gets additional attributes. */
export class Suit {
  /** The grades of the pieces; 0 for an empty slot. */
  readonly grades: readonly number[];

  constructor(worn: Worn, firstSlot: number) {
    this.grades = Array.from({ length: PIECES }, (_, i) => worn(firstSlot + i)?.getLocalInfo?.advance ?? 0);
  }

  /** The grade of the whole suit: that of its lowest piece, or 0 while a piece is missing. */
  get tier(): number {
    return Math.min(...this.grades);
  }

  /** The number of pieces that have at least this grade. */
  countAt(grade: number): number {
    return this.grades.filter((own) => own > 0 && own >= grade).length;
  }
}
