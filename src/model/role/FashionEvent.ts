import { eventName } from '../../core/Observer';

export const FashionEvent = {
  /** What can be gained has been looked at anew. */
  FASHION_RED: eventName('FASHION_RED'),
  /** The list of owned fashions has come. */
  FASHION_SEVER_INFO: eventName('Fashion_Sever_info'),
  /** One fashion was gained, put on, taken off or lost. */
  UPDAT_FASHION: eventName('UPDAT_FASHION'),
};
