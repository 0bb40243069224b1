import { eventName } from '../Observer';

/** Rewards for the first player who finds certain equipment. */
export const FirstExplodeEvent = {
  /** The list of rewards for first finders has arrived. */
  UPDATE_INFOS: eventName('UPDATE_INFOS'),
  /** The player has received a reward. */
  UPDATE_SELF: eventName('UPDATE_SELF'),
};
