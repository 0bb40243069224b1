import { eventName } from '../Observer';

/** The sky tower. */
export const TowerEvent = {
  /** The ranking of the tower has arrived. */
  GET_RANK_INFO: eventName('get_rank_info'),
  /** The player's progress in the sky tower has arrived. */
  GET_TOWER_INFO: eventName('get_tower_info'),
  /** A player who climbs alone has cleared a floor. */
  ENTRY_NEXT_LEVEL: eventName('entry_next_level'),
  /** The server has sent the buffs from which the player can choose one. */
  GET_SINGLE_BUFF_INFO: eventName('get_single_buff_info'),
  /** A reward for the team was claimed. */
  GAIN_TEAM_TOWER_AWARD: eventName('gain_team_tower_award'),
  /**
   * All members of the team are dead. `left` is the number of seconds until they must leave the tower; 0 when a member
   * has revived.
   */
  TEAM_FALLEN: eventName<[left: number]>('team_fallen'),
};
