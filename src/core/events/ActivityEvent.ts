import { eventName } from '../Observer';

/** Activities. */
export const ActivityEvent = {
  /** What the player has recharged in all. */
  GET_MY_MONEY: eventName('get_my_money'),
  /** Gifts after the first recharge: what was taken, and that one was. */
  GET_SHOW_CHONG: eventName('get_show_chong'),
  GET_CALLBACK: eventName('get_callBack'),
  /** What points to the first recharge goes away. */
  CLOSE_PUSH_WIN: eventName('close_push_win'),
  /** The gift of the book of suits was taken, or not yet. */
  GAIN_BAFU_AWARD: eventName('gain_bafu_award'),
  /** The rewards of the first seven days. */
  GET_SEVEN_DAY_AWARD: eventName('getSevenDayAward'),
};
