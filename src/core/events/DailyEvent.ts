import { eventName } from '../Observer';

/** Activities of the day. */
export const DailyEvent = {
  /** The server has told all of today's activities. */
  GET_ACTIVITY_LIST: eventName('getActivityList'),
  /** One begins or ends; the time is that of its next change. */
  GET_ACTIVITY_OPEN: eventName<[activity: number, state: number, time: number]>('getActivityOpen'),
  UPDATE_WUSHUANG_TOWER_DATA: eventName('update_wushuang_tower_data'),
  SHOW_GODWEALTH_DATA: eventName('SHOW_GODWEALTH_DATA'),
};
