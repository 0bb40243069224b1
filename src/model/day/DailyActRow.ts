import type { Table } from '../../core/ConfigData';
import type { Reward } from '../item/SItem';

/** An activity that comes round on some days of the week. */
export interface DailyActRow {
  id: number;
  name: string;
  des: string;
  /** What announces it. */
  preDes: string;
  awards: readonly Reward[];
  /** Name of its picture. */
  pic: string | number;
  /** Server day from which it takes place. */
  Days: number;
  /** Its weekdays, 0 for Sunday. */
  cycle: readonly number[];
  time: readonly [startHour: number, startMinute: number, endHour: number, endMinute: number];
  /** Key of the opening rule with the level that it needs. */
  gongneng: number;
  /** Where it is, and the cell where one fights there; 0 when its route tells. */
  mapid: number;
  xy: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    DailyAct: Table<DailyActRow>;
  }
}
