import { eventName } from '../Observer';

/** Inner power and reincarnation. */
export const GrowEvent = {
  /** The player's inner power has changed. */
  GET_NEIGONG_UPDATE: eventName('getNeigong'),
  /** The server has answered a request to raise the inner power. `result` is 0 if it succeeded. */
  UPDATE_NEIGONG_RESULT: eventName<[result: number]>('upNiegongResult'),
  /** The player's reincarnation level has changed. */
  UPDATE_ZHUANSHENG_PROP: eventName('UPDATE_ZHUANSHENG_PROP'),
};
