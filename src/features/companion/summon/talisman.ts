import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import type { ItemUse } from '../../../ui/menus/itemUses';
import { HuanModel, isTalisman, SUMMON_TAB } from './HuanModel';
import { HuanService } from './HuanService';

/** Lets the player use a talisman from its menu in the bag: it goes into the first empty summon slot. */
export const talisman: ItemUse = {
  fits: (_item, row) => isTalisman(row),
  run({ configId }) {
    // The last argument makes `isOpenByWinId` tell the player why he can't use the summon slots yet.
    if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB, -1, true)) return;
    const summons = HuanModel.ins();
    const slot = summons.hasKong();
    if (slot <= 0) {
      // Some operators have this text among those of the interface, others in the table of messages.
      notices.tip(ZelLang.getLang('huanshen_max') || Lang.get('huanshen_max'));
      return;
    }
    if (HuanService.ins().putIn(slot, configId)) summons.isUseHuanPop = true;
  },
};
