import { eventName } from '../core/Observer';
import { UNIQUEID } from '../core/UNIQUEID';

/** What happens to those on the map. */
export const SceneObjEvent = {
  /** The own player stands on another cell. */
  MAINPLAYER_UPDATE_POS: eventName(UNIQUEID.SCENE_NOTIFY_NEXT),
};
