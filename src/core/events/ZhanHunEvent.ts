import { eventName } from '../Observer';

/** Soul cards. */
export const ZhanHunEvent = {
  DATA_REFRESH: eventName('DATA_REFRESH'),
};
