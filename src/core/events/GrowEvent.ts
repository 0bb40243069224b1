import { eventName } from '../Observer';

/** The player's growth beyond levels. */
export const GrowEvent = {
  /** The turn has changed. */
  UPDATE_ZHUANSHENG_PROP: eventName('UPDATE_ZHUANSHENG_PROP'),
};
