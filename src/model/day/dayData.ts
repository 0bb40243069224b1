import { Hook } from '../../core/Hook';
import type { Fields } from '../../net/fields';

const COUNTS = 'i32:enterNum i32:buyNum i32:donateTimes i32:- i32:- i32:zhiLiaoNum i32:guildBossNum';
const BOSSES = 'i32:killNum i32:entryTimes i32:bossNum';
const PAYMENTS = 'i32:todayMoney i32:rechargeFlag i32:hallFlag i32:hallLoginDays';

/**
 * Fields of the data that the server sends at each login and at the beginning of each day: what the player did today.
 */
export const DAY_DATA =
  `i32:serverTime ${COUNTS} ${BOSSES} ${PAYMENTS} str:achievements str:liveness` as const;

/** Fields with the player's recharges. `first` has one bit for each offer, and `rewards` one for each reward. */
export const RECHARGED = 'i32:money i32:today i32:first i32:rewards';

export type DayData = Fields<typeof DAY_DATA>;

/** Hooks for features that keep data of the day. */
export const dayData = {
  /** The data of the day has arrived, after a login or at midnight. Each feature takes the fields that it needs. */
  received: new Hook<[day: DayData]>(),
  /** All features have stored the data of the new day, and can send requests now. */
  begun: new Hook(),
  /** A new day has begun while the player is logged in. Features ask the server again for data that changes daily. */
  turned: new Hook(),
  /** The player can try out the paralysis card until the server second `end`. */
  trialTold: new Hook<[end: number]>(),
};
