import { eventName } from '../../core/Observer';

export const FashionEvent = {
  /** The red dots of fashions were checked and may have changed. */
  FASHION_RED: eventName('FASHION_RED'),
  /** The server has sent all fashions of the player. */
  FASHION_SEVER_INFO: eventName('Fashion_Sever_info'),
  /** The player has got, put on, taken off or lost a fashion. */
  UPDAT_FASHION: eventName('UPDAT_FASHION'),
};
