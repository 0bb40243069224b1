import { eventName } from '../Observer';

/** What servers play together. */
export const CrossEvent = {
  UPDATE_GUAJI_ACHIEVE: eventName('update_guaji_achieve'),
};
