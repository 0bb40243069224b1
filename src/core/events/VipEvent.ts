import { eventName } from '../Observer';

/** The own player's rank. */
export const VipEvent = {
  GET_VIP_INFO: eventName('getVipInfo'),
  /** Something of a rank was taken. */
  REFRESH_TASK: eventName('refresh_task'),
};
