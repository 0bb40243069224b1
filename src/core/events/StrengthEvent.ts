import { eventName } from '../Observer';

/** Strengthening and quenching: two ways to improve worn equipment. */
export const StrengthEvent = {
  /** The strengthening levels have arrived. */
  STRENGTH_INFO_BACK: eventName('strength_info_back'),
  /** The server has answered a request to strengthen a piece. `result` is 0 if it succeeded. */
  STRENGTH_UP_LEVEL_BACK: eventName<[result: number]>('strength_UP_LEVEL_back'),
  /** The quenching levels have arrived. */
  QUENCHING_INFO_BACK: eventName('quenching_info_back'),
  /** The server has answered a request to quench a piece. `result` is 0 if it succeeded. */
  QUENCHING_UP_LEVEL_BACK: eventName<[result: number]>('quenching_UP_LEVEL_back'),
};
