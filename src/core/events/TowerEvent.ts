import { eventName } from '../Observer';

/** The sky tower. */
export const TowerEvent = {
  GET_RANK_INFO: eventName('get_rank_info'),
  GET_TOWER_INFO: eventName('get_tower_info'),
  /** A floor that is climbed alone is cleared. */
  ENTRY_NEXT_LEVEL: eventName('entry_next_level'),
  GET_SINGLE_BUFF_INFO: eventName('get_single_buff_info'),
  GAIN_TEAM_TOWER_AWARD: eventName('gain_team_tower_award'),
  /** Nobody of the team stands any more: the seconds until it is led out; 0 once somebody does. */
  TEAM_FALLEN: eventName<[left: number]>('team_fallen'),
};
