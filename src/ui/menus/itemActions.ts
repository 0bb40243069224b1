import { ConfigData } from '../../core/ConfigData';
import { featurePopups } from '../../core/featurePopups';
import { GConst } from '../../core/GConst';
import { GOperation } from '../../core/GOperation';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/WindowManager';
import { BagModel } from '../../item/BagModel';
import { ItemService } from '../../item/ItemService';
import { useFromMenu, wearFromBag } from '../../item/itemUses';
import type { SItem } from '../../item/SItem';
import { neighbours } from '../../world/neighbours';
import { ItemKey } from './menuKeys';

/** Modes of the dialog that asks how many. */
const [SOME_TO_SPLIT, SOME_TO_USE] = [0, 1];
const SELLING_TAB = 3;

const askCount = (mode: number) => (item: SItem) =>
  featurePopups.open('ItemUseAlert', (alert) => alert.update(item, mode));

/** Any third value makes the chat window send the line at once. */
const showInChat = (item: SItem) =>
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT, [GOperation.CHAT_EVENT_EQUIP, item, '???']);

/** Takes out what was melted into a piece; it needs a place in the bag. */
function splitFused(item: SItem): void {
  const { forge } = neighbours;
  const name = ConfigData.ins.ItemCfg[forge.getMeargeData(item.mergeData ?? '')?.entry ?? 0]?.name1;
  if (!name) return;
  const split = () => {
    if (BagModel.ins.getPackLeftNum(BagModel.ID_PACK) > 0) forge.reqCMD3674(item.id);
    else GOperation.showErrorMsg('packfulltips', true);
  };
  notices.confirm(`是否拆分【${name}】`, forge, split, 2);
}

function sell(): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  ViewOpenManager.ins.openWindow(GConst.WINDOW_MODULE_TRADE_BLANK, [SELLING_TAB]);
}

/** What each choice of an item's menu does. */
export const itemActions: Readonly<Record<number, (item: SItem) => void>> = {
  [ItemKey.menuKey30]: useFromMenu,
  [ItemKey.menuKey31]: askCount(SOME_TO_USE),
  [ItemKey.menuKey32]: askCount(SOME_TO_SPLIT),
  [ItemKey.menuKey33]: showInChat,
  [ItemKey.menuKey34]: wearFromBag,
  [ItemKey.menuKey36]: (item) => ItemService.ins().reqDestroyItem(item.containerId, item.id),
  [ItemKey.menuKey37]: (item) => ItemService.ins().reqItemUnloadEquip(item),
  [ItemKey.menuKey50]: (item) =>
    ItemService.ins().reqSwapItemInDifferentContainer(BagModel.ID_PACK, item.index, BagModel.ID_STORE),
  [ItemKey.menuKey51]: (item) =>
    ItemService.ins().reqSwapItemInDifferentContainer(item.containerId, item.index, BagModel.ID_PACK),
  [ItemKey.menuKey52]: splitFused,
  [ItemKey.menuKey55]: sell,
};
