import type { Table } from '../../core/ConfigData';

/** A buff: its effects on a player or monster, and how it is shown. */
export interface BuffRow {
  id: number;
  name: string;
  /** Description, with a placeholder for `skillsPrama`. */
  desc: string;
  /** Amount of the effect, in hundredths. */
  skillsPrama: number;
  /** Id of the icon in the list of buffs; 0 if the list doesn't show the buff. */
  display: number;
  /** Colour that the buff gives the figure, from 1 to 4; otherwise none. */
  color?: number;
  /** Id of the effect that is shown as long as the buff lasts. */
  effect?: number;
  /** Kind of the buff, such as paralysis. Rules of the fight refer to it. */
  entry?: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Buff: Table<BuffRow>;
  }
}
