import type { Table } from '../../core/ConfigData';

/** What a buff does, and how it shows. */
export interface BuffRow {
  id: number;
  name: string;
  /** With a place for the amount `skillsPrama`, which counts hundredths. */
  desc: string;
  skillsPrama: number;
  /** Icon in the list of what works on the player; 0 keeps it out. */
  display: number;
  /** 1 to 4 tint the body. */
  color?: number;
  /** Effect that goes on while the buff lasts. */
  effect?: number;
  /** Kind of buff that rules are about. */
  entry?: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Buff: Table<BuffRow>;
  }
}
