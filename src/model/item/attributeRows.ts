import { attributesOf, nameOf, rangeOf } from './attributes';

/** An attribute as windows list it. */
export interface AttRow {
  name: string;
  /** Its second name, as wide as four characters. */
  name2: string;
  /** `%` for what counts in percent. */
  per: string;
  value: string | number;
}

const SPACE = '&nbsp;';
const FULL_WIDTH = 4;
/** Spaces behind each character of short names, by their length. */
const GAPS: Record<number, readonly number[]> = { 2: [7], 3: [2, 1] };

/** Spreads a short name to the width of four characters. */
export function getFormatText(text: string): string {
  const letters = [...text.replace(/&nbsp;| /gi, '')];
  if (letters.length >= FULL_WIDTH) return letters.join('');
  const gaps = GAPS[letters.length] ?? [];
  return letters.map((letter, i) => letter + SPACE.repeat(gaps[i] ?? 0)).join('');
}

/**
 * The attributes of anything whose fields are called like them: a range on one line, attacks only of the own
 * job. `ownAdds` also leaves out what adds to other jobs' attacks.
 */
export function getAttAry(
  source: object,
  ownAdds = false,
  withHurt = false,
  separator = `${SPACE}-${SPACE}`,
  otherNames = false,
): AttRow[] {
  const rows = attributesOf(source, { ownJob: true, ownAdds }).map(({ row, name, value, high }): AttRow => {
    const other = otherNames ? nameOf({ ...row, sign: `${row.sign}_2` }) : undefined;
    const second = nameOf({ ...row, sign: `${row.sign}_1` }) ?? '';
    const names = { name: other || name, name2: getFormatText(second) };
    if (rangeOf(row.name2)) return { ...names, name2: second, per: '', value: `${value}${separator}${high}` };
    if (row.isPer2 !== 1) return { ...names, per: '', value };
    return { ...names, per: '%', value: `${(value / 100).toFixed(2)}%` };
  });
  const { hurt } = source as { hurt?: number };
  if (withHurt && hurt) rows.push({ name: '伤害', name2: getFormatText('伤害'), per: '', value: hurt });
  return rows;
}
