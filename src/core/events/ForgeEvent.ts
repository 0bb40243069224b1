import { eventName } from '../Observer';

/** Equipment came whose melted powers the furnace lists. */
export const ForgeEvent = {
  UPDATE_MERGE_DATA: eventName('update_merge_data'),
  UPDATE_SPLIT_DATA: eventName('update_split_data'),
};
