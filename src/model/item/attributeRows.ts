import { attributesOf, nameOf, rangeOf } from './attributes';

/** An attribute as windows list it. */
export interface AttRow {
  name: string;
  /** Another name of the attribute. Short ones are spread to the width of four characters, so that values line up. */
  name2: string;
  /** `%` if the value is a percentage; otherwise empty. */
  per: string;
  value: string | number;
}

const SPACE = '&nbsp;';
/** Names are spread to this many characters. */
const FULL_WIDTH = 4;
/** How many spaces follow each character of a short name, by the length of the name. */
const GAPS: Record<number, readonly number[]> = { 2: [7], 3: [2, 1] };

/** Spreads a name of two or three characters to the width of four. */
export function getFormatText(text: string): string {
  const letters = [...text.replace(/&nbsp;| /gi, '')];
  if (letters.length >= FULL_WIDTH) return letters.join('');
  const gaps = GAPS[letters.length] ?? [];
  return letters.map((letter, i) => letter + SPACE.repeat(gaps[i] ?? 0)).join('');
}

/**
 * Lists the attributes of a table row or of any other object whose fields are named like attributes. Attacks of other
 * jobs are left out.
 *
 * - `ownAdds` also leaves out percentages that raise the attacks of other jobs.
 * - `withHurt` adds the field `hurt` as a last line.
 * - `separator` stands between the two ends of a range.
 * - `otherNames` uses the name that the attribute has in upgrade windows, where it has one.
 */
export function getAttAry(
  source: object,
  ownAdds = false,
  withHurt = false,
  separator = `${SPACE}-${SPACE}`,
  otherNames = false,
): AttRow[] {
  const rows = attributesOf(source, { ownJob: true, ownAdds }).map(({ row, name, value, high }): AttRow => {
    const otherName = otherNames ? nameOf({ ...row, sign: `${row.sign}_2` }) : undefined;
    const name2 = nameOf({ ...row, sign: `${row.sign}_1` }) ?? '';
    const names = { name: otherName || name, name2: getFormatText(name2) };
    if (rangeOf(row.name2)) return { ...names, name2, per: '', value: `${value}${separator}${high}` };
    if (row.isPer2 !== 1) return { ...names, per: '', value };
    return { ...names, per: '%', value: `${(value / 100).toFixed(2)}%` };
  });
  const { hurt } = source as { hurt?: number };
  if (withHurt && hurt) rows.push({ name: '伤害', name2: getFormatText('伤害'), per: '', value: hurt });
  return rows;
}
