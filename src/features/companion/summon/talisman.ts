import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ZelLang } from '../../../core/texts/ZelLang';
import type { ItemUse } from '../../../ui/menus/itemUses';
import { HuanModel } from './HuanModel';
import { HuanService } from './HuanService';

const SUMMON_TAB = 2;

/** A talisman is used by putting it into the first free slot. */
export const talisman: ItemUse = {
  fits: (_item, { type, subtype }) => type === ItemConst.BIG_TYPE_2 && subtype === ItemConst.SUBTYPE_2_6,
  run({ configId }) {
    if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB, -1, true)) return;
    const summons = HuanModel.ins();
    const slot = summons.hasKong();
    if (slot <= 0) {
      notices.tip(ZelLang.getLang('huanshen_max'));
      return;
    }
    if (HuanService.ins().putIn(slot, configId)) summons.isUseHuanPop = true;
  },
};
