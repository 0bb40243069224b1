import { eventName } from '../../core/Observer';
import type { SItem } from './SItem';

/** What an item reply was about, for those who follow the containers. */
export interface BagChange {
  /** The command that came. */
  cmdid: number;
  /** The container that the reply names. */
  bagtype?: number;
  /** Of a changed slot: what lies there now. */
  data?: { item: SItem | null; index: number; result: number; configId: number };
}

/** Bag, storage and recycling. */
export const BagEvent = {
  BAG_DATA_UPDATE: eventName<[change: BagChange]>('BAG_DATA_UPDATE'),
  BAG_FULL_NOTICE: eventName('BAG_FULL_NOTICE'),
  UPDATE_ITEMSELFBOX: eventName<[result: string]>('UPDATE_ITEMSELFBOX'),
  RECOVERY_ITEM_BACK: eventName('recovery_item_back'),
  STORAGE_EXPAND_INFO: eventName('STORAGE_EXPAND_INFO'),
  BAG_STORAGE_RESIZE: eventName('BAG_STORAGE_RESIZE'),
  FURNACE_DECOMPOSE_SETTING: eventName('furnace_decompose_setting'),
  /** What was found: three numbers, or 0 for nobody. */
  UPDATE_SEARCHPLAYER: eventName<[found: number, ...more: number[]]>('UPDATE_SEARCHPLAYER'),
  UPDATE_HUAN_SHENG_INFO: eventName('update_huan_shen_info'),
  HUAN_SHENG_OK: eventName('huan_shen_ok'),
  GET_HUAN_SHENG_REWARD: eventName('get_huan_shen_reward'),
};

export const ItemEvent = {
  /** A container was filled anew. */
  GET_BAG_GOODS: eventName('getBagGoods'),
  /** One slot changed: what lies there, or what lay there, and whether it is filled. */
  GET_ITEM_CHANGE: eventName<[change: readonly [item: SItem, isFilled: boolean]]>('getItemChange'),
  CHANAGE_NAME_UPDATE: eventName('chanage_Name_update_'),
  /** A window says which menu fits the item that it has just shown. */
  SHOW_POP_MENU: eventName<[menu: { max: number; min: number }]>('show_pop_menu'),
  UP_BAG_EQUIP: eventName('up_bag_equip'),
  ON_RECOVER_SET_UPDATE: eventName('on_recover_set_update'),
};

export const ItemCdEvent = {
  /** Every second while pieces of a suit can't be worn yet. */
  UPDATE_CD: eventName('UPDATE_CD'),
};
