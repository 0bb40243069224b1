import { eventName } from '../Observer';

/** Daily recharge. */
export const DailyRechargeEvent = {
  GET_DAILY_RECHARGE_DATA: eventName('get_daily_recharge_data'),
  /** A reward was given. */
  SHOW_ANI: eventName<[id: number]>('dailyCharge_show_ani'),
};
