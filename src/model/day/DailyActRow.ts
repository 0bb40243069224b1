import type { Table } from '../../core/ConfigData';
import type { Reward } from '../item/SItem';

/** An activity that is held on certain days of the week. */
export interface DailyActRow {
  id: number;
  name: string;
  des: string;
  /** Text of the pop-up that announces the activity. */
  preDes: string;
  awards: readonly Reward[];
  /** Name of the activity's picture. */
  pic: string | number;
  /** Age of the server, in days, from which the activity is held. */
  Days: number;
  /** The weekdays on which the activity is held; 0 is Sunday. */
  cycle: readonly number[];
  time: readonly [startHour: number, startMinute: number, endHour: number, endMinute: number];
  /** Key of the game's feature that the player must have opened to take part; 0 for none. */
  gongneng: number;
  /** Map of the activity; 0 if players reach it in another way. */
  mapid: number;
  /** The cell where the player fights, on the map `mapid`. */
  xy: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    DailyAct: Table<DailyActRow>;
  }
}
