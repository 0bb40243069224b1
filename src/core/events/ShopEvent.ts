import { eventName } from '../Observer';

/** The shop. */
export const ShopEvent = {
  /** The goods of the shop have changed. */
  SHOP_DATA_UPDATE: eventName('SHOP_DATA_UPDATE'),
  /** The open shop turns to another tab. */
  SHOP_DATA_UPDATE_TAB: eventName<[value: number]>('SHOP_DATA_UPDATE_TAB'),
};
