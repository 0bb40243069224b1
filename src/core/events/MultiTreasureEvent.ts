import { eventName } from '../Observer';

/** The illusion realm. */
export const MultiTreasureEvent = {
  /** The player may stay until another time. */
  MultiTreasureChanged: eventName('MultiTreasureChanged'),
};
