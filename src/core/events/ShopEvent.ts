import { eventName } from '../Observer';

/** The shop. */
export const ShopEvent = {
  SHOP_DATA_UPDATE: eventName('SHOP_DATA_UPDATE'),
  SHOP_DATA_UPDATE_TAB: eventName<[value: number]>('SHOP_DATA_UPDATE_TAB'),
};
