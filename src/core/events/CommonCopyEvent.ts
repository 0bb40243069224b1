import { eventName } from '../Observer';

/** Events of all dungeons. */
export const CommonCopyEvent = {
  /** The player has entered or left a dungeon. */
  COPY_TYPE_UPDATE: eventName('COPY_TYPE_UPDATE'),
  /** The exit button of the map must change, appear or disappear. */
  WAY_OUT_UPDATE: eventName('way_out_update'),
  /** The last monster of a dungeon has died, or the first one has come: the button for the automatic fight must change. */
  AUTO_FIGHT_UPDATE: eventName('auto_fight_update'),
};
