import { eventName } from '../Observer';

/** Equipment that pays whoever gets it to drop first. */
export const FirstExplodeEvent = {
  UPDATE_INFOS: eventName('UPDATE_INFOS'),
  /** The player has been paid. */
  UPDATE_SELF: eventName('UPDATE_SELF'),
};
