import { eventName } from '../Observer';

/** Recharges and activities of the first days. */
export const ActivityEvent = {
  /** The total of the player's recharges has arrived. */
  GET_MY_MONEY: eventName('get_my_money'),
  /** The list of claimed gifts for the first recharge has arrived. */
  GET_SHOW_CHONG: eventName('get_show_chong'),
  /** A gift for the first recharge was claimed. */
  GET_CALLBACK: eventName('get_callBack'),
  /** Closes the pop-ups that recommend the first recharge. */
  CLOSE_PUSH_WIN: eventName('close_push_win'),
  /** The server has said whether the gift of the book of suits is claimed. */
  GAIN_BAFU_AWARD: eventName('gain_bafu_award'),
  /** The rewards for the first seven days have changed. */
  GET_SEVEN_DAY_AWARD: eventName('getSevenDayAward'),
};
