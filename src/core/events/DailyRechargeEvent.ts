import { eventName } from '../Observer';

/** Rewards for a recharge on each day. */
export const DailyRechargeEvent = {
  /** The state of the rewards has arrived. */
  GET_DAILY_RECHARGE_DATA: eventName('get_daily_recharge_data'),
  /** The player has received a reward. */
  SHOW_ANI: eventName<[id: number]>('dailyCharge_show_ani'),
};
