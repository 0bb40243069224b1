/*
 * The function hands the window class and three callbacks to shared registries, and the models are
 * reached only later, when a callback runs. The otherContainer hook passes on a looked-at player's
 * jewels, and otherLeft resets that player's data.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { JewelModel } from '../../../model/equipment/JewelModel';
import { BagModel } from '../../../model/item/BagModel';
import { ItemService } from '../../../model/item/ItemService';
import type { SItem } from '../../../model/item/SItem';
import { roleHooks } from '../../../model/role/roleHooks';
import { JewelBagView } from './JewelBagView';

/** Registers the jewel bag. It also keeps the jewels of other players whose equipment the player looks at. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_JEWEL_BAG, JewelBagView);
  registries.startGame.add('jewels', () => {
    // JewelBagView sends no request and only lists what JewelModel holds, so both containers are
    // asked for here.
    for (const container of [BagModel.ID_JEWEL, BagModel.ID_JEWEL_BAG])
      ItemService.ins().reqContainerList(container);
  });
  roleHooks.otherContainer.add((player, _container, jewels) =>
    JewelModel.ins().pushOtherJewelData(player, jewels as ReadonlyMap<number, SItem>),
  );
  roleHooks.otherLeft.add((player) => JewelModel.ins().resetOtherJewelData(player));
}
