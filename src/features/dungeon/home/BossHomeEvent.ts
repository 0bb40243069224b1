import { eventName } from '../../../core/Observer';

export const BossHomeEvent = {
  GET_BOSSHOME_DATA: eventName('get_BossHome_Data'),
  /** Fewer bosses are left. */
  GET_BOSS_NUM: eventName('get_boss_num'),
};
