import { ConfigData } from '../../core/ConfigData';
import { ChatStart } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { getMeargeData } from '../../model/equipment/mergeData';
import { BagModel } from '../../model/item/BagModel';
import { ItemService } from '../../model/item/ItemService';
import type { SItem } from '../../model/item/SItem';
import { askToSplit, askToUse, useFromMenu, wearFromBag } from './itemUses';
import { ItemKey } from './menuKeys';

/** Tab of the trading window on which the player puts items up for sale. */
const SELLING_TAB = 3;
/** Page of the furnace on which fusions are undone. */
const SPLITTING_PAGE = { tab: 4, subTab: 2 };

function showInChat(item: SItem): void {
  // Any third value makes the chat window send the item immediately.
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT, [ChatStart.Item, item, '???']);
}

/**
 * Undoes the fusion of a piece. If another item was fused into the piece, the player is asked whether to take it out.
 * For other fusions the furnace window opens.
 */
function splitFused(item: SItem): void {
  const fusedId = getMeargeData(item.mergeData ?? '')?.entry ?? 0;
  const name = ConfigData.ins().ItemCfg[fusedId]?.name1;
  if (name) ItemService.ins().splitFusion(item, { question: `是否拆分【${name}】` });
  else ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SHENLU, SPLITTING_PAGE);
}

function sell(): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK, [SELLING_TAB]);
}

/** What each entry of an item's menu does, by the entry's key. */
export const itemActions: Readonly<Record<number, (item: SItem) => void>> = {
  [ItemKey.menuKey30]: useFromMenu,
  [ItemKey.menuKey31]: askToUse,
  [ItemKey.menuKey32]: askToSplit,
  [ItemKey.menuKey33]: showInChat,
  [ItemKey.menuKey34]: wearFromBag,
  [ItemKey.menuKey36]: (item) => ItemService.ins().reqDestroyItem(item.containerId, item.id),
  [ItemKey.menuKey37]: (item) => ItemService.ins().reqItemUnloadEquip(item),
  [ItemKey.menuKey50]: (item) => ItemService.ins().moveTo(item, BagModel.ID_STORE),
  [ItemKey.menuKey51]: (item) => ItemService.ins().moveTo(item, BagModel.ID_PACK),
  [ItemKey.menuKey52]: splitFused,
  [ItemKey.menuKey55]: sell,
};
