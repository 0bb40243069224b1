import { eventName } from '../Observer';

/** War souls. */
export const ZhanHunEvent = {
  LEVEL_UPDATE: eventName('LEVEL_UPDATE'),
  DATA_REFRESH: eventName('DATA_REFRESH'),
  ACT_SKILL: eventName('ACT_SKILL'),
};
