import { eventName } from '../Observer';

/** The player's growth beyond levels. */
export const GrowEvent = {
  /** The inner power has changed. */
  GET_NEIGONG_UPDATE: eventName('getNeigong'),
  /** How raising it ended: 0 well. */
  UPDATE_NEIGONG_RESULT: eventName<[result: number]>('upNiegongResult'),
  /** The turn has changed. */
  UPDATE_ZHUANSHENG_PROP: eventName('UPDATE_ZHUANSHENG_PROP'),
};
