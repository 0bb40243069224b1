import { eventName } from '../../core/Observer';

/** What the bag says when things come or go. */
export const BAG_DATA_UPDATE = eventName('BAG_DATA_UPDATE');
export const BAG_CHANGES = [BAG_DATA_UPDATE, eventName('getBagGoods'), eventName('getItemChange')];
