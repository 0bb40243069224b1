import { attributesOf, nameOf, type PlayerBattleNumRow, rangeOf } from './attributes';

/** An attribute as windows list it. */
export interface AttRow {
  name: string;
  /**
   * The second name of the attribute; empty if it has none. A short one is spread to the width of four characters, so
   * that values line up. The second name of a range isn't spread.
   */
  name2: string;
  /** `%` if the value is a percentage; otherwise empty. */
  per: string;
  value: string | number;
}

/**
 * The key of an attribute's name in the table `Lang` is its `sign`. With one of these endings, it is the key of another
 * name of the same attribute.
 */
const NameKeyEnding = { secondName: '_1', upgradeName: '_2' } as const;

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

const otherNameOf = (row: PlayerBattleNumRow, keyEnding: string): string | undefined =>
  nameOf({ ...row, sign: `${row.sign}${keyEnding}` });

/**
 * Lists the attributes of a table row or of any other object whose fields are named like attributes. Attacks of other
 * jobs are left out.
 *
 * @param ownAdds Also leaves out percentages that raise the attacks of other jobs.
 * @param withHurt Adds the source's field `hurt` (damage) as a last line, unless it is 0.
 * @param separator Stands between the two ends of a range, for example "-" in "5-9".
 * @param upgradeNames Uses the names for upgrade windows. An attribute without such a name keeps its ordinary one.
 */
export function getAttAry(
  source: object,
  ownAdds = false,
  withHurt = false,
  separator = `${SPACE}-${SPACE}`,
  upgradeNames = false,
): AttRow[] {
  const rows = attributesOf(source, { ownJob: true, ownAdds }).map((attribute): AttRow => {
    const { row, value, high } = attribute;
    const upgradeName = upgradeNames ? otherNameOf(row, NameKeyEnding.upgradeName) : undefined;
    const name = upgradeName || attribute.name;
    const secondName = otherNameOf(row, NameKeyEnding.secondName) ?? '';
    const isRange = rangeOf(row.name2) !== undefined;
    if (isRange) return { name, name2: secondName, per: '', value: `${value}${separator}${high}` };

    const name2 = getFormatText(secondName);
    const isPercent = row.isPer2 === 1;
    if (!isPercent) return { name, name2, per: '', value };
    return { name, name2, per: '%', value: `${(value / 100).toFixed(2)}%` };
  });
  const { hurt } = source as { hurt?: number };
  if (withHurt && hurt) rows.push({ name: '伤害', name2: getFormatText('伤害'), per: '', value: hurt });
  return rows;
}
