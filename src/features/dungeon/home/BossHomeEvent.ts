import { eventName } from '../../../core/Observer';

/** Events of the boss home (a map full of bosses). */
export const BossHomeEvent = {
  /** The server has sent the conditions for entering. */
  GET_BOSSHOME_DATA: eventName('get_BossHome_Data'),
  /** The number of living bosses has changed. */
  GET_BOSS_NUM: eventName('get_boss_num'),
};
