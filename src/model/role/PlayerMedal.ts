import { ConfigData, type Table } from '../../core/ConfigData';

/** A level of the medal, with what it gives and takes. */
export interface HonorRow {
  name: string;
  /** The item that describes it. */
  equipId: number;
  /** Hundredths of a percent. */
  monsterDamageDec: number;
  minDefence: number;
  maxDefence: number;
  minMagicDefence: number;
  maxMagicDefence: number;
  consumeHonor: number;
  goldcost: number;
  limitLevel: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Honor: Table<HonorRow>;
  }
}

/** The player's medal: its level, and the honour for the next one. */
export class PlayerMedal {
  /** Unknown until the server told it. */
  level: number | undefined;
  cvalue = 0;
  isUnlock = 0;
  isMax = 0;

  setLevel(level: number, honour: number): void {
    this.level = level;
    this.cvalue = honour;
    this.isUnlock = level === 0 ? 0 : 1;
    this.isMax = level >= Object.keys(ConfigData.ins().Honor).length ? 1 : 0;
  }
}
