import { eventName } from '../Observer';

/** Matches between the guilds of several servers. */
export const MatchEvent = {
  /** The next phase of the match has begun. */
  KUAFUMATCH_PHASE_CHANGE: eventName('KUAFUMATCH_PHASE_CHANGE'),
  /** The data of the match have changed. */
  UPDATE_KUAFUMATCH_VIEW: eventName('UPDATE_KUAFUMATCH_VIEW'),
  /** The winner has changed. */
  UPDATE_KUAFUMATCH_CHAMP: eventName('UPDATE_KUAFUMATCH_CHAMP'),
};
