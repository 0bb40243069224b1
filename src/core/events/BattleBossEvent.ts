import { eventName } from '../Observer';

export const BattleBossEvent = {
  GO_INTO_BOSS_MAP: eventName('go_into_boss_map'),
  WB_BOSS_QUIT_MAP: eventName('wb_boss_quit_boss'),
  /** The player leaves the map of his own boss. */
  QUIT_TO_PER_MAP: eventName('quit_to_map'),
};
