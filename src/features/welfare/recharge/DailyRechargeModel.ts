import { BaseClass } from '../../../core/BaseClass';
import { hasBit } from '../../../core/bits';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ActivityModel } from '../../../model/day/ActivityModel';
import type { Reward } from '../../../model/item/SItem';

export interface DailyRechargeRow {
  id: number;
  /** First and last day of the server on which it is offered. */
  day: readonly [first: number, last: number];
  /** Ingots to recharge on one day. */
  rmb: number;
  items: readonly Reward[];
  posterPic: string;
  greaPic: string;
}

/** A reward for so many days with a recharge. */
export interface RechargeDaysRow {
  id: number;
  day: number;
  items: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    DailyRecharge: Table<DailyRechargeRow>;
    DailySumRecharge: Table<RechargeDaysRow>;
  }
}

/** How a reward stands. */
export const TierState = { short: 0, due: 1, claimed: 2 } as const;

/** What recharging brings today, and what it brings on many days. */
export class DailyRechargeModel extends BaseClass {
  /** Days with a recharge. */
  days = 0;
  /** Which of today's rewards were taken, a bit for each by their order; and rewards for days, by their number. */
  private flag = 0;
  private daysTaken = 0;
  /** What a day of the server offers. */
  private offered: { day: number; rows: readonly DailyRechargeRow[] } = { day: Number.NaN, rows: [] };

  setFlag(bits: number): void {
    this.flag = bits;
  }

  setDays(days: number, taken: number): void {
    this.days = days;
    this.daysTaken = taken;
  }

  /** Today's rewards, the cheapest first. */
  getDailyRechargeCfg(): readonly DailyRechargeRow[] {
    const { openToday: today } = GConst.MY_LOGIN_INFO;
    if (today !== this.offered.day) {
      const rows = Object.values(ConfigData.ins().DailyRecharge)
        .filter(({ day: [first, last] }) => first <= today && today <= last)
        .sort((one, other) => one.rmb - other.rmb);
      this.offered = { day: today, rows };
    }
    return this.offered.rows;
  }

  /** A reward was given: the server tells it again only with the next day. */
  markTaken(id: number): void {
    const place = this.placeOf(id);
    if (place >= 0) this.flag |= 1 << place;
  }

  stateOf({ id, rmb }: DailyRechargeRow): number {
    if (hasBit(this.flag, this.placeOf(id))) return TierState.claimed;
    return ActivityModel.ins().todayMoney >= rmb ? TierState.due : TierState.short;
  }

  getDayReWardList(): RechargeDaysRow[] {
    return Object.values(ConfigData.ins().DailySumRecharge).sort((one, other) => one.id - other.id);
  }

  stateOfDays({ id, day }: RechargeDaysRow): number {
    if (hasBit(this.daysTaken, id - 1)) return TierState.claimed;
    return this.days >= day ? TierState.due : TierState.short;
  }

  hasDailyRecharge(): boolean {
    return this.getDailyRechargeCfg().some((row) => this.stateOf(row) === TierState.due);
  }

  /** Something of today or of many days can be taken. */
  hasDayRecRed(): boolean {
    return (
      this.hasDailyRecharge() ||
      this.getDayReWardList().some((row) => this.stateOfDays(row) === TierState.due)
    );
  }

  private placeOf(id: number): number {
    return this.getDailyRechargeCfg().findIndex((row) => row.id === id);
  }
}
