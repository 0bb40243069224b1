import { eventName } from '../Observer';

/** The demon hunts. */
export const KillDemonEvent = {
  /** A monster has come into view. */
  SHOW_EFFMOV: eventName<[monster: object]>('show_effmov'),
  ENTRY_COPY: eventName('show_btn'),
};
