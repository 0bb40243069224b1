import { entryBonus } from '../../content/tables/entries';
import { decorationSuits, SUIT_PAIRS, suitKey } from '../../content/tables/equipment';
import { itemAt, rowOf } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import { Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';

const wornRow = (role: Role, slot: number) => rowOf(itemAt(role, Container.Worn, slot)?.configId ?? 0);

/** The grade of a suit: that of its lowest piece, 0 while one is missing. */
export const gradeOf = (role: Role, slots: readonly number[]): number =>
  Math.min(...slots.map((slot) => Number(wornRow(role, slot)?.advance ?? 0)));

/** Pieces that ask for turns go together in pairs: weapon and dress, and so on. */
const PAIRS = [1, 3, 5, 7, 9].map((slot) => [slot, slot + 1]);

/** Rows of what suits of one turn give: by turn, job and how many pairs are worn. */
function turnSuits(role: Role): number[] {
  const turns = PAIRS.map(([first, second]) => {
    const [one, other] = [first, second].map((slot) => Number(wornRow(role, slot)?.spquiredlevel ?? 0));
    return one === other ? one : 0;
  });
  return [...new Set(turns)].flatMap((turn) => {
    const pairs = turns.filter((other) => other === turn).length;
    return turn > 0
      ? SUIT_PAIRS.filter((need) => need <= pairs).map((need) => suitKey(turn, role.job, need))
      : [];
  });
}

/** What worn pieces give beside their own attributes: extra ones, and those of whole suits. */
export const wornGear: Feature = {
  bonus(role, column) {
    const worn = role.items.filter(({ container }) => container === Container.Worn);
    const extra = worn.reduce((sum, { entries = [] }) => sum + entryBonus(entries, column), 0);
    const decorations = decorationSuits.map((slots, i) => (i + 1) * 10 + gradeOf(role, slots));
    return (
      extra +
      bonusFromRows('EquipSuitInfo', decorations, column) +
      bonusFromRows('EquipSuit', turnSuits(role), column)
    );
  },

  start() {},
};
