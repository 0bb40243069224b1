/*
 * Turns the row of a set into eight texts and writes them into the fields of the given view. The
 * position in `TEXTS` picks the field, so the order there must match the layout.
 */
import { type CardSetRow, setOf } from '../../../model/role/CardModel';
import type { TextField } from '../../../toolkit';

/** Places for what a set gives. */
type Values = Record<`m_txtVal${0 | 1 | 2 | 3 | 4 | 5 | 6 | 7}`, TextField>;

/**
 * A maximum of 0 or none gives '0', whatever the minimum is.
 */
const range = (name: string) => (row: CardSetRow) =>
  Number(row[`max${name}`]) > 0 ? `${row[`min${name}`]}-${row[`max${name}`]}` : '0';
/**
 * 250 in the row becomes '2.5%'.
 */
const percent = (name: string) => (row: CardSetRow) => `${Number(row[name] ?? 0) / 100}%`;

const TEXTS: readonly ((row: CardSetRow) => string)[] = [
  range('Attack'),
  range('MagicAttack'),
  range('Tao'),
  percent('defenceAdd'),
  percent('magicDefenceAdd'),
  ({ hp }) => `${hp ?? 0}`,
  range('Defence'),
  range('MagicDefence'),
];

/** Writes what a whole set gives. */
export function showSetValues(view: Values, group: number): void {
  const row = setOf(group);
  for (const [i, textOf] of TEXTS.entries())
    view[`m_txtVal${i}` as keyof Values].text = row ? textOf(row) : '';
}
