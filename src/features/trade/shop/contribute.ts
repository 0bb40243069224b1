/*
 * Connects the shop to the client's registries. `contribute` registers the window, its icon and
 * its service, and `addRecharges` adds the reward window and routes the server's recharge data to
 * `CumulativeChargeManager` and `ShopModel`.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { RechargeService } from '../../../model/day/RechargeService';
import { ShopModel } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { M2666Server } from '../../../net/M2666Server';
import { CumulativeChargeManager } from './recharge/CumulativeChargeManager';
import { RechargeAddUpWin } from './recharge/RechargeAddUpWin';
import { ShopWin } from './ShopWin';

/** The sub-command about the recharge event: type and number. */
const RECHARGE_EVENT = [28, 1] as const;

/** Registers the shop and the rewards for recharges. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_SHOP, ShopWin);
  registries.icons.add(GConst.WINDOW_SHOP, { hasRed: () => ShopModel.ins().getTotalRed() > 0 });
  registries.services.add('shop', () => ShopService.ins());
  addRecharges();
}

function addRecharges(): void {
  registries.windows.register(GConst.RECHARGE_ADDUP_REWARD, RechargeAddUpWin);
  // The reader is attached before the request is registered, so an answer finds it in place.
  M2666Server.ins().onReply(...RECHARGE_EVENT, (text) => CumulativeChargeManager.ins().read(text));
  registries.startGame.add('recharge programme', () => M2666Server.ins().ask(...RECHARGE_EVENT));
  // `getTotalRed` depends on these bits: once a reached reward is marked as claimed, it no longer
  // counts for the icon's red dot.
  RechargeService.ins().rewardsTold.add((bits) => {
    ShopModel.ins().TotalRewardData = bits;
  });
}
