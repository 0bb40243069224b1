import { BaseClass } from '../../core/BaseClass';
import { bitsOf } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import type { JsonObject } from '../../core/parseJson';

export interface LoginRewardRow {
  /** The day, from 1. */
  id: number;
  sort: readonly [item: number, count: number, bind?: number];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    LoginReward: Table<LoginRewardRow>;
  }
}

const DAYS = 7;

/** The rewards of the first seven days on which a role plays. */
export class SevenDayModel extends BaseClass {
  sevenDayData: { logindays: number; flag: number } | null = null;

  setData({ logindays, flag }: JsonObject): void {
    this.sevenDayData = { logindays: Number(logindays) || 0, flag: Number(flag) || 0 };
  }

  getSevenDayCfg(): LoginRewardRow[] {
    return Object.values(ConfigData.ins().LoginReward).sort((one, other) => one.id - other.id);
  }

  /** Which days have been claimed. */
  get claims(): boolean[] {
    return bitsOf(this.sevenDayData?.flag ?? 0, DAYS);
  }

  /** A reached day is still to be claimed. */
  hasSevenDay(): boolean {
    const reached = this.sevenDayData?.logindays ?? 0;
    return this.claims.slice(0, reached).includes(false);
  }

  /** Some day is still to be claimed, reached or not. */
  isSevenDayOver(): boolean {
    return this.sevenDayData !== null && this.claims.includes(false);
  }
}
