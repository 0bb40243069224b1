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

const SELLING_TAB = 3;
/** The furnace's page on which other things are taken out of pieces. */
const SPLITTING = { tab: 4, subTab: 2 };

/** Any third value makes the chat window send the line at once. */
const showInChat = (item: SItem) =>
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT, [ChatStart.Item, item, '???']);

/** Takes out what was melted into a piece; it needs a place in the bag. */
function splitFused(item: SItem): void {
  const name = ConfigData.ins().ItemCfg[getMeargeData(item.mergeData ?? '')?.entry ?? 0]?.name1;
  if (!name) {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SHENLU, SPLITTING);
    return;
  }
  ItemService.ins().takeOut(item, `是否拆分【${name}】`);
}

function sell(): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TRADE_BLANK, [SELLING_TAB]);
}

/** What each choice of an item's menu does. */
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
