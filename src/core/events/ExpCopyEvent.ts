import { eventName } from '../Observer';

/** Daily activity. */
export const ExpCopyEvent = {
  GET_LIVELY_DATA: eventName('getLivelyData'),
};
