import { eventName } from '../Observer';

/** The change to another job. */
export const TransferJobEvent = {
  /** The player has changed to this job. */
  TRANSFERJOB_SUCCESS: eventName<[job: number]>('transferjob_success'),
};
