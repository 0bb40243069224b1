import { eventName } from '../Observer';

/** The demon hunt. */
export const KillDemonEvent = {
  /** A monster has appeared on the map. */
  SHOW_EFFMOV: eventName<[monster: object]>('show_effmov'),
  /** The end of the hunt and the number of its bosses have arrived. */
  UPDATE_END_TIME: eventName('update_end_time'),
};
