import { eventName } from '../Observer';

/** Events of all dungeons. */
export const CommonCopyEvent = {
  /** The player has entered or left a dungeon. */
  COPY_TYPE_UPDATE: eventName('COPY_TYPE_UPDATE'),
  /** The exit button of the map must change, appear or disappear. */
  WAY_OUT_UPDATE: eventName('way_out_update'),
};
