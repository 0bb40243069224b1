import { ConfigData, type Table } from '../../core/ConfigData';

/** A level of the medal, with the attributes that it adds and the price of the next level. */
export interface HonorRow {
  name: string;
  /** The item whose tip describes the level. */
  equipId: number;
  /** In hundredths of a percent. */
  monsterDamageDec: number;
  minDefence: number;
  maxDefence: number;
  minMagicDefence: number;
  maxMagicDefence: number;
  /** The honour points that the next level costs. */
  consumeHonor: number;
  /** The gold that the next level costs. */
  goldcost: number;
  /** The level that the player needs for the next level. */
  limitLevel: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Honor: Table<HonorRow>;
  }
}

/** The player's medal. He pays with honour points to raise its level. */
export class PlayerMedal {
  /** The level of the medal; `undefined` until the server has sent it. */
  level: number | undefined;
  /** The player's honour points. */
  cvalue = 0;
  /** 1 if the medal has at least level 1. */
  isUnlock = 0;
  /** 1 if the medal has the highest level. */
  isMax = 0;

  setLevel(level: number, honour: number): void {
    this.level = level;
    this.cvalue = honour;
    this.isUnlock = level === 0 ? 0 : 1;
    this.isMax = level >= Object.keys(ConfigData.ins().Honor).length ? 1 : 0;
  }
}
