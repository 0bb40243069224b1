import { eventName } from '../Observer';

/** Activities of the day. */
export const DailyEvent = {
  /** The list of today's activities has arrived. */
  GET_ACTIVITY_LIST: eventName('getActivityList'),
  /** An activity begins or ends. `time` is the time at which it changes next. */
  GET_ACTIVITY_OPEN: eventName<[activity: number, state: number, time: number]>('getActivityOpen'),
  /** The player's progress in the peerless tower has arrived. */
  UPDATE_WUSHUANG_TOWER_DATA: eventName('update_wushuang_tower_data'),
  /** The numbers of pigs and phoenixes in the god of wealth activity have arrived. */
  SHOW_GODWEALTH_DATA: eventName('SHOW_GODWEALTH_DATA'),
};
