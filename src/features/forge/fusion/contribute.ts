import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { FUSION_TAB } from '../../../model/equipment/MergeModel';
import { BagModel } from '../../../model/item/BagModel';
import { featureUses } from '../../../ui/menus/itemUses';

/** Makes the furnace open when the player uses a material for fusions in his pack. */
export function contribute(): void {
  featureUses.push({
    fits: (item) => BagModel.ins().isMergeItemMetrial(item),
    run: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SHENLU, { tab: FUSION_TAB }),
  });
}
