import { eventName } from '../Observer';

export const TransferJobEvent = {
  TRANSFERJOB_SUCCESS: eventName<[job: number]>('transferjob_success'),
};
