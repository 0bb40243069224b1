import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { RechargeService } from '../../../model/day/RechargeService';
import { ShopModel } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { M2666Server } from '../../../net/M2666Server';
import { CumulativeChargeManager } from './recharge/CumulativeChargeManager';
import { RechargeAddUpWin } from './recharge/RechargeAddUpWin';
import { ShopWin } from './ShopWin';

/** Sub-command that tells of the recharge programme. */
const PROGRAMME = [28, 1] as const;

/** Brings the shop. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_SHOP, ShopWin);
  registries.windows.register(GConst.RECHARGE_ADDUP_REWARD, RechargeAddUpWin);
  M2666Server.ins().onReply(...PROGRAMME, (text) => CumulativeChargeManager.ins().take(text));
  registries.startGame.add('recharge programme', () => M2666Server.ins().ask(...PROGRAMME));
  registries.icons.add(GConst.WINDOW_SHOP, { hasRed: () => ShopModel.ins().getTotalRed() > 0 });
  registries.services.add('shop', () => ShopService.ins());
  RechargeService.ins().rewardsTold.add((bits) => {
    ShopModel.ins().TotalRewardData = bits;
  });
}
