import { advantageOver, isStronger } from '../../../src/model/item/strength';
import { powerFrom } from './attributes';
import { setBonus } from './equipment';
import type { Item } from './itemRows';

const EQUIPMENT = 1;
const JOBS = [1, 2, 3];

const valueIn =
  (row: Record<string, unknown>) =>
  (column: string): number =>
    Number(row[column] ?? 0);

/** The battle power that a player of this job loses from his suit when he takes the piece off. */
function lossFromSuit(job: number, old: Item, next: Item): number {
  const turn = Number(old.spquiredlevel ?? 0);
  if (turn === 0 || turn === next.spquiredlevel) return 0;
  return powerFrom(job, valueIn(setBonus(turn)));
}

/**
 * Throws an error if a piece makes a player weaker than the one before it, although the client takes it for better and
 * offers to put it on.
 */
export function checkPieces(items: readonly Item[]): void {
  const pieces = items.filter(({ type }) => type === EQUIPMENT);
  for (const job of JOBS) {
    const own = pieces.filter(({ allowableclass }) => !allowableclass || allowableclass === job);
    const powers = new Map(own.map((piece) => [piece, powerFrom(job, valueIn(piece))]));
    const powerOf = (piece: Item) => powers.get(piece) ?? 0;
    for (const old of own) {
      for (const next of own) {
        if (old.inventorytype !== next.inventorytype) continue;
        const isBetter = isStronger(next, job, (column) => advantageOver([old], next, column));
        if (isBetter && powerOf(next) <= powerOf(old) + lossFromSuit(job, old, next))
          throw new Error(`${next.name1} replaces ${old.name1}, but makes players of job ${job} weaker`);
      }
    }
  }
}
