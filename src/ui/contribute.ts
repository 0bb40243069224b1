import { registries } from '../core/registries';
import { ItemService } from '../model/item/ItemService';
import { checkHasNewEquip } from '../model/item/newItems';
import { RecycleModel } from '../model/item/RecycleModel';
import { roleHooks } from '../model/role/roleHooks';
import { ItemBinderEx } from './cells/ItemBinderEx';
import { registerItemPopups } from './menus/itemPopups';
import { darkenWaitingButtons } from './waitingButtons';

/**
 * Registers what all windows share: item cells, item tips, requests about items, and the dark look of buttons that wait
 * for an answer.
 */
export function contribute(): void {
  const { services, interfaceReady, startGame } = registries;
  services.add('items', () => ItemService.ins());
  interfaceReady.add('item cells', ItemBinderEx.bindAll);
  registerItemPopups();
  darkenWaitingButtons();
  startGame.add('items', () => ItemService.ins().reqGlobalData());
  startGame.add('kinds of items', () => RecycleModel.ins().initCfg());
  roleHooks.findBetterEquipment.add(() => checkHasNewEquip());
}
