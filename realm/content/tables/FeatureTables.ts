import type { Item } from './itemRows';
import type { Opening } from './openingRows';
import type { Activity, Box, Creature, Good, Recipe, Sale, Scene, Task, Townsperson } from './rows';
import type { Cell, Table } from './table';

/** Everything that a feature can add to the tables. */
export interface FeatureTables {
  /** Tables that only this feature fills, by their names. */
  tables?: Record<string, Table>;
  items?: readonly Item[];
  /** Recipes of the furnace, and of windows that make items themselves. */
  recipes?: readonly Recipe[];
  /** The items that the shop sells for gold. */
  forGold?: readonly Good[];
  /** The items that the shop sells for ingots. */
  forIngots?: readonly Good[];
  /** The offers in the feature's own windows. The build checks that none of them costs more than it is worth. */
  sales?: readonly Sale[];
  /**
   * The gold, or the worth of the ingots, that computer players pay for an item. The build checks that it never is more
   * than the item costs.
   */
  payments?: readonly (readonly [item: number, gold: number])[];
  /** The values of the feature's items in gold, if the shop doesn't sell them. */
  values?: readonly (readonly [item: number, gold: number])[];
  /** The conditions under which windows and their pages open, and the icons of the windows. */
  openings?: readonly Opening[];
  /** Monsters, bosses included. */
  creatures?: readonly Creature[];
  /** NPCs. */
  townspeople?: readonly Townsperson[];
  scenes?: readonly Scene[];
  sideTasks?: readonly Task[];
  /** The tasks for a second job, in their order. */
  jobTasks?: readonly Task[];
  /** Activities in the calendar of the day. */
  activities?: readonly Activity[];
  /** The contents of boxes, by the id of the box. */
  boxes?: Record<number, Box>;
  /** Rows for any other table, by the table's name: `{ CommonParams: [[130, [3, 5], []]] }`. */
  rows?: Record<string, readonly (readonly Cell[])[]>;
  /** Texts of the interface, for the file `lang.json`. */
  texts?: Record<string, string>;
  /** Texts of the table `Lang`. */
  notices?: Record<string, string>;
}
