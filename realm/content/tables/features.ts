import * as features from '../features';
import type { Creature } from './creatures';
import type { Activity } from './daily';
import type { Recipe } from './furnace';
import type { Item } from './itemRows';
import type { Box } from './items';
import type { Opening } from './openingRows';
import type { Good } from './shop';
import { type Cell, type Table, table } from './table';
import type { Task } from './tasks';
import type { Townsperson } from './townspeople';
import type { Scene } from './world';

/** What a feature brings to the tables: its own, and its rows of those that many share. */
export interface FeatureTables {
  /** Its own tables, by name. */
  tables?: Record<string, Table>;
  items?: readonly Item[];
  /** What the furnace or a window of its own makes. */
  recipes?: readonly Recipe[];
  /** What the shop sells for gold and for ingots. */
  forGold?: readonly Good[];
  forIngots?: readonly Good[];
  /** When its windows and pages open, and their icons. */
  openings?: readonly Opening[];
  creatures?: readonly Creature[];
  townspeople?: readonly Townsperson[];
  scenes?: readonly Scene[];
  sideTasks?: readonly Task[];
  /** What a second job asks for, in this order. */
  jobTasks?: readonly Task[];
  /** What the calendar of the day holds. */
  activities?: readonly Activity[];
  /** What boxes hold, by their item. */
  boxes?: Record<number, Box>;
  /** Rows of any other table, by its name: `{ CommonParams: [[130, [3, 5], []]] }`. */
  rows?: Record<string, readonly (readonly Cell[])[]>;
  /** Texts of the interface. */
  texts?: Record<string, string>;
  /** Texts of the table `Lang`. */
  notices?: Record<string, string>;
}

type Named = 'tables' | 'texts' | 'notices' | 'boxes';
type Lists = Exclude<keyof FeatureTables, Named | 'rows'>;

const all: readonly FeatureTables[] = Object.values(features);

/** The rows that all features have for a shared table. */
export const rowsOf = <List extends Lists>(list: List): NonNullable<FeatureTables[List]>[number][] =>
  all.flatMap((one) => (one[list] ?? []) as NonNullable<FeatureTables[List]>[number][]);

/** What all features have by name. */
export const namedOf = <Name extends Named>(name: Name): NonNullable<FeatureTables[Name]> =>
  Object.assign({}, ...all.map((one) => one[name]));

/** The tables, with what features add to those of others. */
export function withRows(tables: Record<string, Table>): Record<string, Table> {
  const whole = { ...tables };
  for (const [name, rows] of all.flatMap((one) => Object.entries(one.rows ?? {}))) {
    const { Index = {}, Data = {} } = whole[name] ?? {};
    const columns = Object.keys(Index);
    if (rows.some((row) => row.length !== columns.length))
      throw new Error(`${name} has the columns ${columns.join(' ')}`);
    whole[name] = table(columns.join(' '), [...Object.values(Data), ...rows]);
  }
  return whole;
}
