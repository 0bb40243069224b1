import { eventName } from '../Observer';

/** Edicts: daily tasks. */
export const EdictTaskEvent = {
  /** The player's edicts have changed. */
  Edict_Task_UpData: eventName('Edict_Task_UpData'),
};
