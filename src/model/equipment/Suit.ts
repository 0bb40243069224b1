import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';

/** What somebody wears, by the slot that a piece belongs to. */
export type Worn = (slot: number) => SItem | undefined;

/** What the player himself wears. */
export const ownWorn: Worn = (slot) => BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);

/** What another player wears, of the list that came of him. */
export function wornBy(equipment: ReadonlyMap<number, SItem>): Worn {
  const bySlot = new Map([...equipment.values()].map((item) => [item.getLocalInfo?.inventorytype, item]));
  return (slot) => bySlot.get(slot);
}

const piecesFrom = (worn: Worn, first: number, count: number): (SItem | undefined)[] =>
  Array.from({ length: count }, (_, i) => worn(first + i));

export const PIECES = 6;

/** Six pieces that count together, from a first slot on. */
export class Suit {
  /** Grades of the pieces; 0 for a slot without one. */
  readonly grades: readonly number[];

  constructor(worn: Worn, first: number) {
    this.grades = piecesFrom(worn, first, PIECES).map((piece) => piece?.getLocalInfo?.advance ?? 0);
  }

  /** The grade of the lowest piece; 0 while one is missing. */
  get tier(): number {
    return Math.min(...this.grades);
  }

  /** How many pieces are of a grade or a higher one. */
  countAt(grade: number): number {
    return this.grades.filter((own) => own > 0 && own >= grade).length;
  }
}
