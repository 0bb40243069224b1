import { eventName } from '../Observer';

/** The points for daily activity, and the experience dungeon. */
export const ExpCopyEvent = {
  /** The points for daily activity have changed. */
  GET_LIVELY_DATA: eventName('getLivelyData'),
  /** The fight in the experience dungeon begins. */
  GO_INTO_MAP: eventName('go_into_map'),
  /** The player's energy has changed. */
  UPDATE_ROLE_ENERGY: eventName('update_role_energy'),
  /** The number of monsters that are left in the dungeon has changed. */
  UPDATE_COPY_INFO: eventName('update_exp_copy_info'),
  /** The data of the experience dungeon have arrived. */
  GET_EXP_INFO: eventName('get_exp_info'),
};
