import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { neighbours } from '../../../model/neighbours';
import { BingJiaWin } from './BingJiaWin';
import { FateEquipUtil } from './FateEquipUtil';

/** Brings fate items, whose powers melt into what is worn. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_BING_JIA, BingJiaWin);
  Object.assign(neighbours.forge, {
    getMingyunTipsById: (itemId: number) => FateEquipUtil.ins().getMingyunTipsById(itemId),
  });
}
