import { eventName } from '../Observer';

/** What the furnace and the features on its commands tell; results are 0 unless said otherwise when it worked. */
export const ForgeEvent = {
  /** The things that the player doesn't want to be reminded of. */
  UPDATE_COM_NO_ALERT_ITEM: eventName('update_com_no_alert_item'),
  COMPOSE_UP_BACK: eventName<[result: number]>('compose_up_back'),
  /** What came out of decomposed things. */
  DECOMPOSE_REQUEST: eventName<[gains: readonly DecomposeGain[]]>('DECOMPOSE_REQUEST'),
  DECOMPOSE_REQUEST_DATA: eventName('decompose_equest_data'),
  INHERIT_DATA_CALLBACK: eventName<[result: number]>('INHERIT_DATA_CALLBACK'),
  /** The piece that was picked to take over another's strengthening. */
  INHERIT_SELECT: eventName<[piece: object]>('INHERIT_SELECT'),
  ENCHANTING_UPDATE: eventName<[result: number]>('ENCHANTING_UPDATE'),
  /** Equipment came whose melted powers the furnace lists. */
  UPDATE_MERGE_DATA: eventName('update_merge_data'),
  UPDATE_SPLIT_DATA: eventName('update_split_data'),
  UPDATE_FORGE_DATA: eventName('update_forge_data'),
  UPDATE_DA_ZAO: eventName<[result: number]>('update_dazao_back'),
  INHERIT_SELECT_INHERIT_ONSHOW: eventName<[data: object]>('INHERIT_SELECT_ONSHOW'),
  JEWEL_SLOT_OPEN_DATA_CALLBACK: eventName<[result: number]>('SLOT_OPEN_DATA_CALLBACK'),
  JEWEL_SLOT_ALL_DATA_CALLBACK: eventName<[holes: ReadonlyMap<number, object>]>('SLOT_ALL_DATA_CALLBACK'),
  JEWEL_SLOT_EMBED_CALLBACK: eventName<[result: number]>('SLOT_EMBED_DATA_CALLBACK'),
  JEWEL_SLOT_REMOVE_CALLBACK: eventName<[result: number]>('SLOT_REMOVE_DATA_CALLBACK'),
  UPDATE_RECAST_RED: eventName('update_recast_red'),
};

export interface DecomposeGain {
  itemId: number;
  itemNum: number;
  isBind: number;
}
