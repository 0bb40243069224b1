import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { FUSION_TAB, MergeModel } from '../../../model/equipment/MergeModel';
import { BagModel } from '../../../model/item/BagModel';
import { neighbours } from '../../../model/neighbours';
import { featureUses } from '../../../ui/menus/itemUses';

/** Brings what melts pieces together, takes them apart again, and casts them anew. */
export function contribute(): void {
  featureUses.push({
    fits: (item) => BagModel.ins.isMergeItemMetrial(item),
    run: () => ViewOpenManager.ins.openWindow(GConst.WINDOW_MODULE_SHENLU, { tab: FUSION_TAB }),
  });
  Object.assign(neighbours.forge, {
    getMeargeData: (text: string) => MergeModel.ins.getMeargeData(text),
    getMergeTip: (entries: readonly unknown[]) => MergeModel.ins.getMergeTip(entries),
  });
}
