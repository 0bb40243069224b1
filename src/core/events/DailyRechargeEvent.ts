import { eventName } from '../Observer';

/** Daily recharge. */
export const DailyRechargeEvent = {
  GET_DAILY_RECHARGE_DATA: eventName('get_daily_recharge_data'),
  SHOW_ANI: eventName('dailyCharge_show_ani'),
};
