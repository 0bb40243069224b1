import type { Item } from './itemRows';
import type { Opening } from './openingRows';
import type { Activity, Box, Creature, Good, Recipe, Scene, Task, Townsperson } from './rows';
import type { Cell, Table } from './table';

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
