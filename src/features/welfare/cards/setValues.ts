import { type CardSetRow, setOf } from '../../../model/role/CardModel';
import type { TextField } from '../../../toolkit';

/** A layout with eight text fields for the attributes of a set of cards. */
type SetLayout = Record<`m_txtVal${0 | 1 | 2 | 3 | 4 | 5 | 6 | 7}`, TextField>;

/** Creates a function that writes an attribute with a lowest and a highest value. */
const range = (name: string) => (row: CardSetRow) =>
  Number(row[`max${name}`]) > 0 ? `${row[`min${name}`]}-${row[`max${name}`]}` : '0';
/** Creates a function that writes a bonus in percent. In the table, 100 stands for one percent. */
const percent = (name: string) => (row: CardSetRow) => `${Number(row[name] ?? 0) / 100}%`;

/** Functions that write the attributes of a set, in the order of the text fields. */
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
