import { eventName } from '../../../core/Observer';

/** Events of the treasure hunt. */
export const TreasureEvent = {
  /** The player's points, draws or rewards have changed. */
  UPDATA_TREASURE: eventName('updata_treasure'),
  /** The log of won items has changed. */
  UPDATA_TREASURE_LOG: eventName('updata_treasure_log'),
  /** The number of grand prizes that are left has changed. */
  UPDATA_TREASURE_REWARD: eventName('updata_treasure_reward'),
  /** The red dot appears or disappears: a reward of the day can be claimed, or none any more. */
  UPDATA_RED_TREASURE: eventName('updata_red_treasure'),
};
