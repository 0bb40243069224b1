import { eventName } from '../Observer';

/** Gathering things on the map. */
export const CollectEvent = {
  STOP_COLLECT: eventName('STOP_COLLECT'),
  /** The thing to gather within reach; nothing for none. */
  IS_SHOW_OR_HIDE_COLLECT: eventName<[thing: object | null]>('is_show_or_hide_collect'),
};
