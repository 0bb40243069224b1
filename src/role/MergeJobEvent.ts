/*
 * Gives listeners and senders one shared name for this event.
 */
import { eventName } from '../core/Observer';

export const MergeJobEvent = {
  MergeJobUpdate: eventName('MergeJobUpdate'),
};
