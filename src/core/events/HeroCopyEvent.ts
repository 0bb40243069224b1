import { eventName } from '../Observer';

/** The secret realm of the companions: a dungeon with many floors. */
export const HeroCopyEvent = {
  /** The server lets the player enter the secret realm. A countdown of three seconds begins. */
  START_THREE_TIME_COUNT: eventName('start_three_time_count'),
  /** The state of the present floor has changed. */
  UPDATE_COPY_INFO: eventName('update_copy_info'),
  /** The list of cleared floors and claimed rewards has arrived. */
  UPDATE_FACE_INFO: eventName('update_face_info'),
  /** The player has left the realm. */
  QUIT_MAP: eventName('quit_map'),
  /** The player has lost the fight and must leave. */
  DIED_QUIT_MAP: eventName('died_quit_map'),
  /** The floor is cleared, and its exit is open. */
  AUTO_MATIC_ON_MAP: eventName('auto_matic_on_map'),
  /** The player has reached the exit. */
  SHOW_NEXT_MAP: eventName('show_next_map'),
  /** The ranking of the realm has arrived. */
  UPDATE_RANK_INFO: eventName('update_rank_info'),
  /**
   * The server has sent how long the player has been fighting automatically in the secret realm. He can claim rewards
   * for this time.
   */
  UPDATE_HANG_AWARD: eventName('update_hang_award'),
};
