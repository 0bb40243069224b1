import { ConfigData } from '../../core/ConfigData';
import { type JsonObject, parseJson } from '../../core/parseJson';
import { isBlank, listOf, numberLists } from '../item/SItem';

/** What was melted into a piece, attribute by attribute; percentages are in hundredths. */
export type MergeEntry = readonly [attribute: number, level: number, value: number];

/** The power of a fate item, in itself and in the piece that it was melted into. */
interface FateData {
  attr: readonly MergeEntry[];
  /** The wearer lets it be seen. */
  show: unknown;
  /** The fate item. */
  entry: number;
}

/** The powers of a fate item by their columns. */
type FateAttributes = Record<string, number> & { entry: number; show?: boolean };

/** An entry that every level has reached. */
export const FULL_LEVEL = 5;

export const numbersOf = (entries: readonly unknown[]): MergeEntry[] =>
  numberLists(entries)
    .filter(({ length }) => length >= 3)
    .map(([attribute, level, value]) => [attribute, level, value]);

/** The list of entries that a text holds; none when it is blank, broken, or the power of a fate item. */
export const mergeEntriesOf = (text: string | undefined): MergeEntry[] => numbersOf(listOf(text));

export function fateOf(text: string | undefined): FateData | null {
  const data = !text || isBlank(text) || !text.trimStart().startsWith('{') ? null : parseJson(text);
  const { attr, show, entry } = (data ?? {}) as JsonObject;
  return Array.isArray(attr) ? { attr: numbersOf(attr), show, entry: Number(entry) || 0 } : null;
}

/** What the power of a fate item adds; none for any other text. */
export function getMeargeData(text: string | undefined): FateAttributes | null {
  const fate = fateOf(text);
  if (!fate) return null;
  const { PlayerBattleNum } = ConfigData.ins();
  const columns = fate.attr
    .map(([attribute, , value]) => [PlayerBattleNum[attribute]?.name2, value] as const)
    .filter(([column, value]) => column && value !== 0);
  return { ...Object.fromEntries(columns), show: fate.show, entry: fate.entry } as FateAttributes;
}
