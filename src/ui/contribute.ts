import { GameEvent } from '../core/events/GameEvent';
import { Observer } from '../core/Observer';
import { registries } from '../core/registries';
import { GameTextLink } from '../core/texts/GameTextLink';
import { BagModel } from '../model/item/BagModel';
import { ItemManager } from '../model/item/ItemManager';
import { ItemService } from '../model/item/ItemService';
import { linkedItem } from '../model/item/linkedItem';
import { itemOf } from '../model/item/SItem';
import { neighbours } from '../model/neighbours';
import { roleHooks } from '../model/role/roleHooks';
import { ItemBinderEx } from './ItemBinderEx';
import { TipManager } from './TipManager';

/** Brings the player's items: what he has, wears and stores, and what he can do with it. */
export function contribute(): void {
  const { services, interfaceReady, startGame } = registries;
  services.add(4, 'items', () => ItemService.ins());
  interfaceReady.add(2, 'item cells', ItemBinderEx.bindAll);
  startGame.add(14, 'items', () => ItemService.ins().reqGlobalData());
  startGame.add(21, 'kinds of items', () => ItemManager.ins.initCfg());
  roleHooks.findBetterEquipment.add(() => BagModel.ins.checkHasNewEquip());
  Observer.ins().register(GameEvent.INPUT_GAME_OK, neighbours.bag, readPrivileges);
  neighbours.tips.isBetterForEquip = (item) => TipManager.ins.isBetterForEquip(item, BagModel.ID_EQUIP);
  neighbours.tips.hideAllTip = () => TipManager.ins.hideAllTip();
  neighbours.tips.showLinkedItem = (type, fields) => TipManager.ins.showPopItemTip(linkedItem(type, fields));
  answer();
}

/** From which rank on the townspeople who deal with items serve anywhere. */
function readPrivileges(): void {
  const { ins: manager } = ItemManager;
  manager.initEquipRey();
  neighbours.bag.tq1Vip = manager.tq1Vip;
  neighbours.bag.quickStorageVip = manager.quickStorageVip;
}

function answer(): void {
  const bag = () => BagModel.ins;
  const service = () => ItemService.ins();
  Object.assign(neighbours.bag, {
    shownItems: () => bag().getContainerList(BagModel.ID_PACK),
    itemMarker(itemId) {
      const item =
        bag().getSItemByConfigId(itemId) ??
        bag().getSItemByConfigId(itemId, BagModel.ID_EQUIP) ??
        itemOf(itemId);
      return GameTextLink.toSItemShowString(item);
    },
    useItem(itemId) {
      const item = bag().getUnzippedItem(itemId);
      return item !== undefined && service().reqUseItem(item.id);
    },
    hasItem: (itemId) => bag().getItemCount(itemId) > 0,
    checkAutoBuyItem: (itemId) => {
      service().checkAutoBuyItem(itemId);
    },
    hasFreeCell: () => bag().residueGridNum() > 0,
    getItemCount: (itemId) => bag().getItemCount(itemId),
    getItemListByCfgId: (itemId) => [...(bag().getItemListByCfgId(itemId) ?? [])],
    reqItemEquipProp: (item) => service().reqItemEquipProp(item),
    reqUseItem: (id, count) => {
      service().reqUseItem(id, count);
    },
    getItemCd: (itemId) => bag().getItemCd(itemId),
    getOtherLocal: () => ItemManager.ins.getOtherLocal(),
    initLocalStorage: (other) => ItemManager.ins.initLocalStorage(other),
    getLogcal: () => ItemManager.ins.getLogcal(),
    initLocal: (settings) => ItemManager.ins.initLocal(settings),
  } satisfies Partial<typeof neighbours.bag>);
}
