import { Hook } from '../../core/Hook';
import type { Fields } from '../../net/fields';

const COUNTS = 'i32:enterNum i32:buyNum i32:donateTimes i32:- i32:- i32:zhiLiaoNum i32:guildBossNum';
const BOSSES = 'i32:killNum i32:entryTimes i32:bossNum';
const PAYMENTS = 'i32:todayMoney i32:rechargeFlag i32:hallFlag i32:hallLoginDays';

/** What the player has done today, as the server tells it at each login and when a day begins. */
export const DAY_DATA =
  `i32:serverTime ${COUNTS} ${BOSSES} ${PAYMENTS} str:achievements str:liveness` as const;

/** What the player has recharged, and the marks of what was taken for it. */
export const RECHARGED = 'i32:money i32:today i32:first i32:rewards';

export type DayData = Fields<typeof DAY_DATA>;

export const dayData = {
  /** Each feature takes its share. */
  received: new Hook<[day: DayData]>(),
  /** Afterwards they ask for what follows from a new day. */
  begun: new Hook(),
  /** A day has begun while the player plays: what was told at the login is yesterday's. */
  turned: new Hook(),
  /** Until when a player may try out what paralyses others. */
  trialTold: new Hook<[end: number]>(),
};
