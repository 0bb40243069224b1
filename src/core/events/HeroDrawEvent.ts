import { eventName } from '../Observer';

/** Drawing companions, and the shop that belongs to it. */
export const HeroDrawEvent = {
  UPDATE_DRAW_TOTAL_INFO: eventName('UPDATE_DRAW_TOTAL_INFO'),
};
