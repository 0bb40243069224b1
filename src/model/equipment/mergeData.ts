import { ConfigData } from '../../core/ConfigData';
import { type JsonObject, parseJson } from '../../core/parseJson';
import { listOf, numberLists } from '../item/SItem';

// The field `mergeData` of an item describes its fusion, as JSON. Two kinds of items can be fused into equipment: a
// jade adds a list of attributes, and a fate item an object with a special power.

/** An attribute that a fusion adds. Percentages are in hundredths of a percent. */
export type MergeEntry = readonly [attribute: number, level: number, value: number];

/** The fusion with a fate item, or the power of a fate item that isn't fused yet. */
interface FateData {
  attr: readonly MergeEntry[];
  /** Not 0 if the owner has switched the power on. */
  show: unknown;
  /** Configuration id of the fate item. */
  entry: number;
}

/** The attributes that a fate item adds, by the columns of the item table. `entry` is the fate item's id. */
type FateAttributes = Record<string, number> & { entry: number; show?: boolean };

/** The highest level that an attribute of a fusion can have. */
export const FULL_LEVEL = 5;

/** Reads the attributes of a fusion from a list. Anything else in the list is left out. */
export const numbersOf = (entries: readonly unknown[]): MergeEntry[] =>
  numberLists(entries)
    .filter(({ length }) => length >= 3)
    .map(([attribute, level, value]) => [attribute, level, value]);

/** The attributes that a jade adds; an empty list if the text is blank, broken, or belongs to a fate item. */
export const mergeEntriesOf = (text: string | undefined): MergeEntry[] => numbersOf(listOf(text));

/** Reads the fusion with a fate item; `null` if the text belongs to anything else. */
export function fateOf(text: string | undefined): FateData | null {
  if (!text?.trimStart().startsWith('{')) return null;
  const { attr, show, entry } = (parseJson(text) ?? {}) as JsonObject;
  return Array.isArray(attr) ? { attr: numbersOf(attr), show, entry: Number(entry) || 0 } : null;
}

/** The attributes that a fate item adds; `null` if the text belongs to anything else. */
export function getMeargeData(text: string | undefined): FateAttributes | null {
  const fate = fateOf(text);
  if (!fate) return null;
  const { PlayerBattleNum } = ConfigData.ins();
  const columns = fate.attr
    .map(([attribute, , value]) => [PlayerBattleNum[attribute]?.name2, value] as const)
    .filter(([column, value]) => column && value !== 0);
  return { ...Object.fromEntries(columns), show: fate.show, entry: fate.entry } as FateAttributes;
}
