import { eventName } from '../Observer';

/** Daily bounties. */
export const EdictTaskEvent = {
  Edict_Task_UpData: eventName('Edict_Task_UpData'),
};
