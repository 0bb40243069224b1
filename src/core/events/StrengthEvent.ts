import { eventName } from '../Observer';

/** Strengthening and quenching of what is worn. */
export const StrengthEvent = {
  STRENGTH_INFO_BACK: eventName('strength_info_back'),
  STRENGTH_UP_LEVEL_BACK: eventName<[result: number]>('strength_UP_LEVEL_back'),
  QUENCHING_INFO_BACK: eventName('quenching_info_back'),
  QUENCHING_UP_LEVEL_BACK: eventName<[result: number]>('quenching_UP_LEVEL_back'),
};
