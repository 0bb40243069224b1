import { eventName } from '../Observer';

/** Matches between the guilds of several servers. */
export const MatchEvent = {
  KUAFUMATCH_PHASE_CHANGE: eventName('KUAFUMATCH_PHASE_CHANGE'),
  UPDATE_KUAFUMATCH_VIEW: eventName('UPDATE_KUAFUMATCH_VIEW'),
  UPDATE_KUAFUMATCH_CHAMP: eventName('UPDATE_KUAFUMATCH_CHAMP'),
};
