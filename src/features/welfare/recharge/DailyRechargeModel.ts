import { BaseClass } from '../../../core/BaseClass';
import { hasBit } from '../../../core/bits';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ActivityModel } from '../../../model/day/ActivityModel';
import type { Reward } from '../../../model/item/SItem';

/** A reward for players who pay a certain amount (recharge) on one day. */
export interface DailyRechargeRow {
  id: number;
  /** The reward is offered from the first to the last of these days, counted from the server's start. */
  day: readonly [first: number, last: number];
  /** The amount that the player must pay for, in ingots. */
  rmb: number;
  items: readonly Reward[];
  /** Name of the large picture of the reward. */
  posterPic: string;
  /** Name of the picture on the reward's button. */
  greaPic: string;
}

/** A reward for players who have paid (recharged) on a number of days. */
export interface RechargeDaysRow {
  id: number;
  /** On how many days the player must have paid. */
  day: number;
  items: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    DailyRecharge: Table<DailyRechargeRow>;
    DailySumRecharge: Table<RechargeDaysRow>;
  }
}

/** The states of a reward. The numbers are also the pages of the button's layout. */
export const TierState = {
  /** The player hasn't paid enough yet. */
  short: 0,
  /** The player can claim the reward. */
  due: 1,
  claimed: 2,
} as const;

/** The rewards for payments (recharges): for the amount of one day, and for the number of days. */
export class DailyRechargeModel extends BaseClass {
  /** On how many days the player has paid. */
  days = 0;
  /** Today's claimed rewards, one bit for each, in the order of `getDailyRechargeCfg`. */
  private flag = 0;
  /** The claimed rewards for a number of days, one bit for each: bit 0 for the reward with id 1. */
  private claimedForDays = 0;
  /** Cache of today's rewards, which are looked up again when a new day begins. */
  private offer: { day: number; rows: readonly DailyRechargeRow[] } = { day: Number.NaN, rows: [] };

  setFlag(bits: number): void {
    this.flag = bits;
  }

  setDays(days: number, claimed: number): void {
    this.days = days;
    this.claimedForDays = claimed;
  }

  /** Today's rewards, lowest amount first. */
  getDailyRechargeCfg(): readonly DailyRechargeRow[] {
    const today = GConst.MY_LOGIN_INFO.openToday;
    if (today !== this.offer.day) {
      const rows = Object.values(ConfigData.ins().DailyRecharge)
        .filter(({ day: [first, last] }) => first <= today && today <= last)
        .sort((a, b) => a.rmb - b.rmb);
      this.offer = { day: today, rows };
    }
    return this.offer.rows;
  }

  /**
   * Marks one of today's rewards as claimed. The client must do this itself, because the server doesn't send the new
   * state after a claim.
   */
  markClaimed(id: number): void {
    const index = this.indexOf(id);
    // `flag` has only 32 bits. A shift by 32 would mark the first reward.
    if (index >= 0 && index < 32) this.flag |= 1 << index;
  }

  /** The state of one of today's rewards, see `TierState`. */
  stateOf({ id, rmb }: DailyRechargeRow): number {
    if (hasBit(this.flag, this.indexOf(id))) return TierState.claimed;
    return ActivityModel.ins().todayMoney >= rmb ? TierState.due : TierState.short;
  }

  /** The rewards for the number of days on which the player has paid. */
  getDayReWardList(): RechargeDaysRow[] {
    return Object.values(ConfigData.ins().DailySumRecharge).sort((a, b) => a.id - b.id);
  }

  /** The state of a reward for a number of days, see `TierState`. */
  stateOfDays({ id, day }: RechargeDaysRow): number {
    if (hasBit(this.claimedForDays, id - 1)) return TierState.claimed;
    return this.days >= day ? TierState.due : TierState.short;
  }

  /** Whether the player can claim any of today's rewards. */
  hasDailyRecharge(): boolean {
    return this.getDailyRechargeCfg().some((row) => this.stateOf(row) === TierState.due);
  }

  /** Whether the player can claim any reward for his payments. */
  hasDayRecRed(): boolean {
    return (
      this.hasDailyRecharge() ||
      this.getDayReWardList().some((row) => this.stateOfDays(row) === TierState.due)
    );
  }

  /** The index of a reward in today's list; −1 if it isn't in the list. */
  private indexOf(id: number): number {
    return this.getDailyRechargeCfg().findIndex((row) => row.id === id);
  }
}
