import { eventName } from '../Observer';

/** War souls. */
export const ZhanHunEvent = {
  /** A war soul has a new level. */
  LEVEL_UPDATE: eventName('LEVEL_UPDATE'),
  /** The list of war souls has arrived. */
  DATA_REFRESH: eventName('DATA_REFRESH'),
  /** The skill of a war soul was activated. */
  ACT_SKILL: eventName('ACT_SKILL'),
};
