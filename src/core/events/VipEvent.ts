import { eventName } from '../Observer';

/** The own player's rank. */
export const VipEvent = {
  GET_VIP_INFO: eventName('getVipInfo'),
};
