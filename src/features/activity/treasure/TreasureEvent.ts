import { eventName } from '../../../core/Observer';

/** The hunt for treasure. */
export const TreasureEvent = {
  UPDATA_TREASURE: eventName('updata_treasure'),
  UPDATA_TREASURE_LOG: eventName('updata_treasure_log'),
  /** More of the great prizes have been won. */
  UPDATA_TREASURE_REWARD: eventName('updata_treasure_reward'),
  /** A reward of the day has come within reach, or none is any more. */
  UPDATA_RED_TREASURE: eventName('updata_red_treasure'),
};
