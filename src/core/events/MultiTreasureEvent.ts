import { eventName } from '../Observer';

/** The illusion realm, where players pay for their time. */
export const MultiTreasureEvent = {
  /** The time until which the player may stay has changed. */
  MultiTreasureChanged: eventName('MultiTreasureChanged'),
};
