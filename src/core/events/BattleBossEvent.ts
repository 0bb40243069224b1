import { eventName } from '../Observer';

export const BattleBossEvent = {
  /** The player leaves the map of his own boss. */
  QUIT_TO_PER_MAP: eventName('quit_to_map'),
};
