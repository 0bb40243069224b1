import { eventName } from '../Observer';

/** Races and offers of a server's first days. */
export const KaiFuEvent = {
  KAI_FU_RED: eventName('kai_fu_red'),
};
