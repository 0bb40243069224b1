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

const [LABEL, VALUE] = ['#9A8465', '#d6ccb4'];

const isRange = (column: string) => attAry.includes(column) && !column.includes('Cut');
const percent = (value: number, digits: number) => `${(value / 100).toFixed(digits)}%`;
const line = (name: string, value: string) => `${keyMarkup(name, LABEL)}&nbsp;${valueMarkup(value, VALUE)}`;

/** What a pet gives; one that still sleeps gives nothing, whatever its row says. */
const given = (pet: PetRow | null, column: string) => (pet?.lv ? columnOf(pet, column) : 0);

/** The attributes of a pet for the own job, with their rise over the level before. */
export function getHasAttStr(pet: PetRow, before: PetRow | null = null): string[] {
  const lines: string[] = [];
  const gain = (column: string) => given(pet, column) - given(before, column);
  const rise = (text: string) => (before ? `&nbsp;&nbsp;↑${text}` : '');
  for (const row of Object.values(ConfigData.ins().PlayerBattleNum)) {
    const { name2, isPer2 } = row;
    const value = given(pet, name2);
    const name = columnOf(pet, name2) === 0 ? undefined : nameOf(row);
    if (name === undefined) continue;
    if (isRange(name2)) {
      const range = rangeOf(name2);
      if (!range || (range.job !== 0 && range.job !== GConst.MYJOB)) continue;
      const both = valueText(given(pet, range.min), value, false);
      lines.push(line(name, both) + rise(`${gain(range.min)}-${gain(name2)}`));
    } else if (isPer2 === 1) lines.push(line(name, percent(value, 2)) + rise(percent(gain(name2), 1)));
    else lines.push(line(name, `${value}`) + rise(`${gain(name2)}`));
  }
  return lines;
}
