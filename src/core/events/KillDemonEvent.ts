import { eventName } from '../Observer';

/** The demon hunt. */
export const KillDemonEvent = {
  /** A monster has appeared on the map of the demon hunt. */
  SHOW_EFFMOV: eventName<[monster: object]>('show_effmov'),
  /** The server has sent when the demon hunt ends, and how many demons were summoned in it. */
  UPDATE_END_TIME: eventName('update_end_time'),
};
