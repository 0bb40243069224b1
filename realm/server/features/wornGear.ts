import { entryBonus } from '../../content/tables/entries';
import { accessorySuits, SUIT_PAIRS, suitKey } from '../../content/tables/equipment';
import { itemAt, rowOf } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import { Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';

/** What equipment adds besides its own attributes: extra attributes of the pieces, and the bonuses of suits. */
export const wornGear: Feature = {
  bonus(role, column) {
    const worn = role.items.filter(({ container }) => container === Container.Worn);
    const extra = worn.reduce((sum, { entries = [] }) => sum + entryBonus(entries, column), 0);
    const decorations = accessorySuits.map((slots, i) => (i + 1) * 10 + gradeOf(role, slots));
    return (
      extra +
      bonusFromRows('EquipSuitInfo', decorations, column) +
      bonusFromRows('EquipSuit', reincarnationSuits(role), column)
    );
  },

  start() {},
};

/** The row of the piece that a player wears in a slot; `undefined` for none. */
const wornRow = (role: Role, slot: number) => rowOf(itemAt(role, Container.Worn, slot)?.configId ?? 0);

/** The grade of a suit: that of its lowest piece. 0 if a piece is missing. */
export const gradeOf = (role: Role, slots: readonly number[]): number =>
  Math.min(...slots.map((slot) => Number(wornRow(role, slot)?.advance ?? 0)));

// Suits of pieces that ask for a reincarnation level. Their bonus depends on the number of worn pairs.

/** The slots that form pairs, such as the weapon and the dress. */
const PAIRS = [1, 3, 5, 7, 9].map((slot) => [slot, slot + 1]);

/** The table rows of the suit bonuses that a player has. */
function reincarnationSuits(role: Role): number[] {
  const levels = PAIRS.map((slots) => pairLevel(role, slots)).filter((level) => level > 0);
  return [...new Set(levels)].flatMap((level) => {
    const pairs = levels.filter((other) => other === level).length;
    const reached = SUIT_PAIRS.filter((need) => need <= pairs);
    return reached.map((need) => suitKey(level, role.job, need));
  });
}

/** The reincarnation level that both pieces of a pair ask for; 0 if they differ. */
function pairLevel(role: Role, slots: readonly number[]): number {
  const [level, otherLevel] = slots.map((slot) => Number(wornRow(role, slot)?.spquiredlevel ?? 0));
  return level === otherLevel ? level : 0;
}
