import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import type { PetRow } from '../../../model/companion/PetModel';
import {
  attAry,
  columnOf,
  keyMarkup,
  nameOf,
  rangeOf,
  valueMarkup,
  valueText,
} from '../../../model/item/attributes';

const LABEL_COLOR = '#9A8465';
const VALUE_COLOR = '#d6ccb4';

/** Whether an attribute is shown as a range, such as an attack of 2 - 4. */
const isRange = (column: string) => attAry.includes(column) && !column.includes('Cut');
const percent = (value: number, digits: number) => `${(value / 100).toFixed(digits)}%`;
const line = (name: string, value: string) =>
  `${keyMarkup(name, LABEL_COLOR)}&nbsp;${valueMarkup(value, VALUE_COLOR)}`;

/** An attribute that a pet gives to the player. A pet of level 0 gives nothing, even if its row contains numbers. */
const givenBy = (pet: PetRow | null, column: string) => (pet?.lv ? columnOf(pet, column) : 0);

/**
 * One text for each attribute that a pet gives to the player's job: its name and value. With `before`, the row of the
 * previous level, the text has a second line in place of the name. It says how much the attribute grows.
 */
export function getHasAttStr(pet: PetRow, before: PetRow | null = null): string[] {
  const lines: string[] = [];
  const gainOf = (column: string) => givenBy(pet, column) - givenBy(before, column);
  const addLine = (name: string, value: string, gain: string) =>
    lines.push(before ? `${valueMarkup(value, VALUE_COLOR)}<br>↑${gain}` : line(name, value));

  for (const row of Object.values(ConfigData.ins().PlayerBattleNum)) {
    const { name2: column, isPer2 } = row;
    if (columnOf(pet, column) === 0) continue;
    const name = nameOf(row);
    if (name === undefined) continue;
    const value = givenBy(pet, column);
    if (isRange(column)) {
      const range = rangeOf(column);
      if (!range || (range.job !== 0 && range.job !== GConst.MYJOB)) continue;
      const text = valueText(givenBy(pet, range.min), value, false);
      addLine(name, text, `${gainOf(range.min)}-${gainOf(column)}`);
    } else if (isPer2 === 1) {
      addLine(name, percent(value, 2), percent(gainOf(column), 1));
    } else {
      addLine(name, `${value}`, `${gainOf(column)}`);
    }
  }
  return lines;
}
