import { eventName } from '../../../core/Observer';

/** Events about the player's collection of cards. */
export const CardEvent = {
  /** The collection has changed, or was loaded. */
  CARD_DATA_CALLBACK: eventName('CARD_DATA_CALLBACK'),
  /** The player has activated a card. */
  CARD_ACTIVATE_SUCCESS: eventName<[entry: number]>('CARD_ACTIVATE_SUCCESS'),
  /** The player has put on a card. */
  CARD_SELECT: eventName('CARD_SELECT'),
};
