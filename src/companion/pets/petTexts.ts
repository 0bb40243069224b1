/*
 * Builds the HTML lines that list a pet's attributes. `getHasAttStr` walks the attribute table,
 * skips what the pet lacks and picks one of three forms: a zero placeholder, a range or a single
 * value. `getDanAttStr` then colours the last two and appends the rise, which appears only when an
 * earlier row is given.
 */
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { attAry, columnOf, nameOf, rangeOf } from '../../item/model/attributes';
import type { PetRow } from './PetModel';

const colored = (color: string, text: string) => `<font color='${color}'>${text}</font>`;
/**
 * Columns with "Cut" in their name are shown as single values.
 */
const isRange = (column: string) => attAry.includes(column) && !column.includes('Cut');
const rise = (text: string | number) => `&nbsp;&nbsp;↑${text}`;

/** An attribute with its value, or the two ends of its range, and what it will rise by. */
function getDanAttStr(
  first: number,
  second: number,
  name: string,
  labelColor = '#958262',
  valueColor = '#d6ccb4',
  isPercent = false,
  increase = '',
): string {
  // Percentages are stored in hundredths: 250 becomes 2.50%.
  const single = isPercent ? `${(first / 100).toFixed(2)}%` : `${first}`;
  const value = second > 0 ? `${first} - ${second}` : single;
  return `${colored(labelColor, `${name}：&nbsp;`)}${colored(valueColor, value)}${increase}`;
}

/** The attributes of a pet for the own job, with their rise over the level before. */
export function getHasAttStr(
  pet: PetRow,
  before: PetRow | null = null,
  isZero = false,
  labelColor = '#9A8465',
  valueColor = '#d6ccb4',
): string[] {
  const lines: string[] = [];
  for (const row of Object.values(ConfigData.ins.PlayerBattleNum)) {
    const { name2, isPer2 } = row;
    const value = columnOf(pet, name2);
    // The pet's own value decides even when zeros are to be shown.
    const name = value === 0 ? undefined : nameOf(row);
    if (name === undefined) continue;
    if (isZero) {
      const nothing = isRange(name2) ? ' &nbsp;0-0' : ' &nbsp;0';
      lines.push(`${colored(labelColor, `${name}：`)}${colored(valueColor, nothing)}<br/>`);
      continue;
    }
    const gain = (column: string) => columnOf(pet, column) - columnOf(before ?? undefined, column);
    if (isRange(name2)) {
      const range = rangeOf(name2);
      // Job 0 marks a range that suits every job.
      if (!range || (range.job !== 0 && range.job !== GConst.MYJOB)) continue;
      // From 8-15 to 10-20, the rise reads 2-5.
      const more = before ? rise(`${gain(range.min)}-${gain(name2)}`) : '';
      lines.push(getDanAttStr(columnOf(pet, range.min), value, name, labelColor, valueColor, false, more));
    } else {
      const isPercent = isPer2 === 1;
      const more = isPercent ? `${(gain(name2) / 100).toFixed(1)}%` : gain(name2);
      lines.push(getDanAttStr(value, 0, name, labelColor, valueColor, isPercent, before ? rise(more) : ''));
    }
  }
  return lines;
}
