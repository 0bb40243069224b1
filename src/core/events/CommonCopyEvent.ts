import { eventName } from '../Observer';

/** What concerns copies of every kind. */
export const CommonCopyEvent = {
  /** The player has come into a copy, or out of it. */
  COPY_TYPE_UPDATE: eventName('COPY_TYPE_UPDATE'),
  /** There is another way out of where the player is, or none any more. */
  WAY_OUT_UPDATE: eventName('way_out_update'),
};
