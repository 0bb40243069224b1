import { eventName } from '../Observer';

/** Objects on the map that the player can gather. */
export const CollectEvent = {
  /** The player stops gathering. */
  STOP_COLLECT: eventName('STOP_COLLECT'),
  /** The player can gather this object now, because it is near; null if no such object is near any more. */
  IS_SHOW_OR_HIDE_COLLECT: eventName<[thing: object | null]>('is_show_or_hide_collect'),
};
