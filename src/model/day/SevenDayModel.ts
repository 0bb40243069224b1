import { BaseClass } from '../../core/BaseClass';
import { bitsOf } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import type { JsonObject } from '../../core/parseJson';

/** The reward for one of the first days on which the player logs in. */
export interface LoginRewardRow {
  /** Number of the day, from 1. */
  id: number;
  sort: readonly [item: number, count: number, bind?: number];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    LoginReward: Table<LoginRewardRow>;
  }
}

const DAYS = 7;

/** The rewards for the first seven days on which the player logs in. */
export class SevenDayModel extends BaseClass {
  /**
   * `logindays` is the number of days on which the player has logged in, and `flag` has one bit for each claimed
   * reward. Null until the server has sent them.
   */
  sevenDayData: { logindays: number; flag: number } | null = null;

  setData({ logindays, flag }: JsonObject): void {
    this.sevenDayData = { logindays: Number(logindays) || 0, flag: Number(flag) || 0 };
  }

  /** The rewards, ordered by day. */
  getSevenDayCfg(): LoginRewardRow[] {
    return Object.values(ConfigData.ins().LoginReward).sort((a, b) => a.id - b.id);
  }

  /** For each of the seven days: whether its reward is claimed. */
  get claims(): boolean[] {
    return bitsOf(this.sevenDayData?.flag ?? 0, DAYS);
  }

  /** Whether any reward can be claimed now. */
  hasSevenDay(): boolean {
    const reached = this.sevenDayData?.logindays ?? 0;
    return this.claims.slice(0, reached).includes(false);
  }

  /** Whether any reward isn't claimed yet, also one for a later day. */
  isSevenDayOver(): boolean {
    return this.sevenDayData !== null && this.claims.includes(false);
  }
}
