import { eventName } from '../../../core/Observer';

/** Events about the player's collection of cards. Cards give him attributes and skills. */
export const CardEvent = {
  /** The collection was loaded, or has changed. */
  CARD_DATA_CALLBACK: eventName('CARD_DATA_CALLBACK'),
  /** The player has activated a card, which adds it to his collection. */
  CARD_ACTIVATE_SUCCESS: eventName<[entry: number]>('CARD_ACTIVATE_SUCCESS'),
  /** The player wears another card now. */
  CARD_SELECT: eventName('CARD_SELECT'),
};
