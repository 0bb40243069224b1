import { eventName } from '../Observer';

/** Activities. */
export const ActivityEvent = {
  /** What the player has recharged in all. */
  GET_MY_MONEY: eventName('get_my_money'),
  /** The rewards of the first seven days. */
  GET_SEVEN_DAY_AWARD: eventName('getSevenDayAward'),
};
