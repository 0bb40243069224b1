import { GameEvent } from '../core/events/GameEvent';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import { registries } from '../core/registries';
import { BagModel } from '../model/item/BagModel';
import { ItemManager } from '../model/item/ItemManager';
import { ItemService } from '../model/item/ItemService';
import { neighbours } from '../model/neighbours';
import { roleHooks } from '../model/role/roleHooks';
import { ItemBinderEx } from './cells/ItemBinderEx';
import { TipManager } from './tips/TipManager';

/** Brings the player's items: what he has, wears and stores, and what he can do with it. */
export function contribute(): void {
  const { services, interfaceReady, startGame } = registries;
  services.add(4, 'items', () => ItemService.ins());
  interfaceReady.add(2, 'item cells', ItemBinderEx.bindAll);
  startGame.add(14, 'items', () => ItemService.ins().reqGlobalData());
  startGame.add(21, 'kinds of items', () => ItemManager.ins.initCfg());
  roleHooks.findBetterEquipment.add(() => BagModel.ins.checkHasNewEquip());
  Observer.ins().register(GameEvent.INPUT_GAME_OK, ItemManager.ins, ItemManager.ins.initEquipRey);
  neighbours.tips.isBetterForEquip = (item) => TipManager.ins.isBetterForEquip(item, BagModel.ID_EQUIP);
  notices.lacking = (itemId) => TipManager.ins.showObtainAlert(itemId);
  neighbours.tips.hideAllTip = () => TipManager.ins.hideAllTip();
}
