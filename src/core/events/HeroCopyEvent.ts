import { eventName } from '../Observer';

/** The secret realm of the companions. */
export const HeroCopyEvent = {
  /** The player is let in; the countdown begins. */
  START_THREE_TIME_COUNT: eventName('start_three_time_count'),
  /** How it stands with the floor that is being fought for. */
  UPDATE_COPY_INFO: eventName('update_copy_info'),
  /** Which floors and rewards the player has. */
  UPDATE_FACE_INFO: eventName('update_face_info'),
  QUIT_MAP: eventName('quit_map'),
  DIED_QUIT_MAP: eventName('died_quit_map'),
  /** The floor is cleared: its exit is open. */
  AUTO_MATIC_ON_MAP: eventName('auto_matic_on_map'),
  /** The player has come to the exit. */
  SHOW_NEXT_MAP: eventName('show_next_map'),
  UPDATE_RANK_INFO: eventName('update_rank_info'),
  UPDATE_HANG_AWARD: eventName('update_hang_award'),
};
