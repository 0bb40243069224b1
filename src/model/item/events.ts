import { eventName } from '../../core/Observer';
import type { SItem } from './SItem';

/** Tells which container and which slot a message of the server has changed. */
export interface BagChange {
  /** The number of the command that the server sent. */
  cmdid: number;
  /** The container that the message names; `undefined` if it names none. */
  bagtype?: number;
  /** The new content of a slot. `result` is 1 if the slot holds an item, otherwise 0. */
  data?: { item: SItem | null; index: number; result: number; configId: number };
}

/** Events of the bag, the storage and recycling. */
export const BagEvent = {
  BAG_DATA_UPDATE: eventName<[change: BagChange]>('BAG_DATA_UPDATE'),
  BAG_FULL_NOTICE: eventName('BAG_FULL_NOTICE'),
  UPDATE_ITEMSELFBOX: eventName<[result: string]>('UPDATE_ITEMSELFBOX'),
  RECOVERY_ITEM_BACK: eventName('recovery_item_back'),
  STORAGE_EXPAND_INFO: eventName('STORAGE_EXPAND_INFO'),
  BAG_STORAGE_RESIZE: eventName('BAG_STORAGE_RESIZE'),
  FURNACE_DECOMPOSE_SETTING: eventName('furnace_decompose_setting'),
  /** The result of a search for a player: three numbers, or a single 0 if nobody was found. */
  UPDATE_SEARCHPLAYER: eventName<[found: number, ...more: number[]]>('UPDATE_SEARCHPLAYER'),
  UPDATE_HUAN_SHENG_INFO: eventName('update_huan_shen_info'),
  HUAN_SHENG_OK: eventName('huan_shen_ok'),
  GET_HUAN_SHENG_REWARD: eventName('get_huan_shen_reward'),
};

/** Events about changed items, their tips and their menus. */
export const ItemEvent = {
  /** The server has sent all items of a container. */
  GET_BAG_GOODS: eventName('getBagGoods'),
  /** A slot has changed. `item` is the item in the slot. If the slot is empty now, it is the item that has left it. */
  GET_ITEM_CHANGE: eventName<[change: readonly [item: SItem, isFilled: boolean]]>('getItemChange'),
  CHANAGE_NAME_UPDATE: eventName('chanage_Name_update_'),
  /** A window has opened the tip of an item and names the menu that belongs to it. */
  SHOW_POP_MENU: eventName<[menu: { max: number; min: number }]>('show_pop_menu'),
  /** The player has got a piece of equipment, or one of his pieces has changed. */
  UP_BAG_EQUIP: eventName('up_bag_equip'),
  /** The player has chosen other items for recycling. */
  ON_RECOVER_SET_UPDATE: eventName('on_recover_set_update'),
};

export const ItemCdEvent = {
  /** The time that the player must wait before he can wear another special ring has changed. */
  UPDATE_CD: eventName('UPDATE_CD'),
};
