import { type CardSetRow, setOf } from '../../../model/role/CardModel';
import type { TextField } from '../../../toolkit';

/** A layout with eight text fields, one for each attribute of a set of cards. */
type SetLayout = Record<`m_txtVal${0 | 1 | 2 | 3 | 4 | 5 | 6 | 7}`, TextField>;

/** Returns a function that writes an attribute as a range, for example "10-20". */
const range = (name: string) => (row: CardSetRow) =>
  Number(row[`max${name}`]) > 0 ? `${row[`min${name}`]}-${row[`max${name}`]}` : '0';
/** Returns a function that writes a bonus in percent. The table has hundredths of a percent. */
const percent = (name: string) => (row: CardSetRow) => `${Number(row[name] ?? 0) / 100}%`;

/** One function for each text field. It writes the attribute that the field shows. */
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

/** Shows the attributes that the player gets for a complete set of cards. */
export function showSetValues(view: SetLayout, group: number): void {
  const row = setOf(group);
  for (const [i, textOf] of TEXTS.entries())
    view[`m_txtVal${i}` as keyof SetLayout].text = row ? textOf(row) : '';
}
