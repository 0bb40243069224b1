import { eventName } from '../../../core/Observer';

/** The collection of cards. */
export const CardEvent = {
  CARD_DATA_CALLBACK: eventName('CARD_DATA_CALLBACK'),
  CARD_ACTIVATE_SUCCESS: eventName<[entry: number]>('CARD_ACTIVATE_SUCCESS'),
  CARD_SELECT: eventName('CARD_SELECT'),
};
