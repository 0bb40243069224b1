import { eventName } from '../Observer';

/** The player's VIP level. */
export const VipEvent = {
  /** The VIP level and its rewards have arrived. */
  GET_VIP_INFO: eventName('getVipInfo'),
  /** A reward for a VIP level was claimed. */
  REFRESH_TASK: eventName('refresh_task'),
};
