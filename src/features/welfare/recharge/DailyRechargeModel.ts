import { BaseClass } from '../../../core/BaseClass';
import { hasBit } from '../../../core/bits';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ActivityModel } from '../../../model/day/ActivityModel';
import type { Reward } from '../../../model/item/SItem';

/** A reward for the amount that the player recharges on one day. */
export interface DailyRechargeRow {
  id: number;
  /** First and last server day on which the reward is offered. */
  day: readonly [first: number, last: number];
  /** The number of ingots that the player must recharge. */
  rmb: number;
  items: readonly Reward[];
  /** Name of the large picture of the reward. */
  posterPic: string;
  /** Name of the picture on the reward's button. */
  greaPic: string;
}

/** A reward for the number of days on which the player has recharged. */
export interface RechargeDaysRow {
  id: number;
  /** The number of days that are needed. */
  day: number;
  items: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    DailyRecharge: Table<DailyRechargeRow>;
    DailySumRecharge: Table<RechargeDaysRow>;
  }
}

/** The states of a reward. They are also pages of its layout. */
export const TierState = {
  /** The player hasn't recharged enough. */
  short: 0,
  /** The player can claim the reward. */
  due: 1,
  claimed: 2,
} as const;

/** The rewards for recharges of one day, and for recharges on many days. */
export class DailyRechargeModel extends BaseClass {
  /** Number of days on which the player has recharged. */
  days = 0;
  /** One bit for each claimed reward of today, in the order of `getDailyRechargeCfg`. */
  private flag = 0;
  /** One bit for each claimed reward for many days: bit 0 for the reward with id 1. */
  private claimedForDays = 0;
  /** The rewards of a server day. They are kept until the next day begins. */
  private offer: { day: number; rows: readonly DailyRechargeRow[] } = { day: Number.NaN, rows: [] };

  setFlag(bits: number): void {
    this.flag = bits;
  }

  setDays(days: number, claimed: number): void {
    this.days = days;
    this.claimedForDays = claimed;
  }

  /** Today's rewards, the cheapest first. */
  getDailyRechargeCfg(): readonly DailyRechargeRow[] {
    const { openToday: today } = GConst.MY_LOGIN_INFO;
    if (today !== this.offer.day) {
      const rows = Object.values(ConfigData.ins().DailyRecharge)
        .filter(({ day: [first, last] }) => first <= today && today <= last)
        .sort((a, b) => a.rmb - b.rmb);
      this.offer = { day: today, rows };
    }
    return this.offer.rows;
  }

  /** Marks one of today's rewards as claimed. The server doesn't send the claimed rewards again after a claim. */
  markClaimed(id: number): void {
    const index = this.indexOf(id);
    if (index >= 0) this.flag |= 1 << index;
  }

  /** The state of one of today's rewards, as a value of `TierState`. */
  stateOf({ id, rmb }: DailyRechargeRow): number {
    if (hasBit(this.flag, this.indexOf(id))) return TierState.claimed;
    return ActivityModel.ins().todayMoney >= rmb ? TierState.due : TierState.short;
  }

  /** The rewards for recharges on many days. */
  getDayReWardList(): RechargeDaysRow[] {
    return Object.values(ConfigData.ins().DailySumRecharge).sort((a, b) => a.id - b.id);
  }

  /** The state of a reward for recharges on many days, as a value of `TierState`. */
  stateOfDays({ id, day }: RechargeDaysRow): number {
    if (hasBit(this.claimedForDays, id - 1)) return TierState.claimed;
    return this.days >= day ? TierState.due : TierState.short;
  }

  /** Whether the player can claim any of today's rewards. */
  hasDailyRecharge(): boolean {
    return this.getDailyRechargeCfg().some((row) => this.stateOf(row) === TierState.due);
  }

  /** Whether the player can claim any reward, of today or for many days. */
  hasDayRecRed(): boolean {
    return (
      this.hasDailyRecharge() ||
      this.getDayReWardList().some((row) => this.stateOfDays(row) === TierState.due)
    );
  }

  /** Index of a reward among today's rewards; −1 if it isn't offered today. */
  private indexOf(id: number): number {
    return this.getDailyRechargeCfg().findIndex((row) => row.id === id);
  }
}
