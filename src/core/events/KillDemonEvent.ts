import { eventName } from '../Observer';

/** The demon hunts. */
export const KillDemonEvent = {
  /** A monster has come into view. */
  SHOW_EFFMOV: eventName<[monster: object]>('show_effmov'),
  /** Until when the copy lasts, and how many demons were called. */
  UPDATE_END_TIME: eventName('update_end_time'),
};
