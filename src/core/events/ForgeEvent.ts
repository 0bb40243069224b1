import { eventName } from '../Observer';

/** The furnace is the window in which equipment is made and improved. A `result` is 0 if the request has succeeded. */
export const ForgeEvent = {
  /** The player has changed for which items he wants no reminder that they can be composed. */
  UPDATE_COM_NO_ALERT_ITEM: eventName('update_com_no_alert_item'),
  /** The server has answered a request to compose an item. */
  COMPOSE_UP_BACK: eventName<[result: number]>('compose_up_back'),
  /** Items were decomposed into materials. */
  DECOMPOSE_REQUEST: eventName<[gains: readonly DecomposeGain[]]>('DECOMPOSE_REQUEST'),
  /** The settings for automatic decomposition have arrived. */
  DECOMPOSE_REQUEST_DATA: eventName('decompose_equest_data'),
  /** The server has answered a request to move the strengthening of one piece to another. */
  INHERIT_DATA_CALLBACK: eventName<[result: number]>('INHERIT_DATA_CALLBACK'),
  /** The player has chosen the piece that will get the strengthening of another one. */
  INHERIT_SELECT: eventName<[piece: object]>('INHERIT_SELECT'),
  /** The server has answered an enchantment. */
  ENCHANTING_UPDATE: eventName<[result: number]>('ENCHANTING_UPDATE'),
  /** A piece in an ordinary equipment slot has changed. */
  UPDATE_MERGE_DATA: eventName('update_merge_data'),
  /** A piece in an ordinary equipment slot has changed, and the page for splitting must be drawn again. */
  UPDATE_SPLIT_DATA: eventName('update_split_data'),
  /** The data of the furnace have arrived. */
  UPDATE_FORGE_DATA: eventName('update_forge_data'),
  /** The server has answered a request to forge a piece. */
  UPDATE_DA_ZAO: eventName<[result: number]>('update_dazao_back'),
  /** Gives the window in which the player chooses a piece the list of pieces. */
  INHERIT_SELECT_INHERIT_ONSHOW: eventName<[data: object]>('INHERIT_SELECT_ONSHOW'),
  /** The server has answered a request to open a jewel slot. */
  JEWEL_SLOT_OPEN_DATA_CALLBACK: eventName<[result: number]>('SLOT_OPEN_DATA_CALLBACK'),
  /** The jewel slots of all pieces have arrived. */
  JEWEL_SLOT_ALL_DATA_CALLBACK: eventName<[holes: ReadonlyMap<number, object>]>('SLOT_ALL_DATA_CALLBACK'),
  /** The server has answered a request to set a jewel in. */
  JEWEL_SLOT_EMBED_CALLBACK: eventName<[result: number]>('SLOT_EMBED_DATA_CALLBACK'),
  /** The server has answered a request to take a jewel out. */
  JEWEL_SLOT_REMOVE_CALLBACK: eventName<[result: number]>('SLOT_REMOVE_DATA_CALLBACK'),
  /** The red dot for recasting must be checked again. */
  UPDATE_RECAST_RED: eventName('update_recast_red'),
};

/** A material that the player has received for decomposed items. */
export interface DecomposeGain {
  itemId: number;
  itemNum: number;
  /** 1 if the material is bound to the player. */
  isBind: number;
}
