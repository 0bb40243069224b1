import { eventName } from '../Observer';

/** Strengthening of what is worn. */
export const StrengthEvent = {
  STRENGTH_INFO_BACK: eventName('strength_info_back'),
};
