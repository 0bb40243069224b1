import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { RechargeService } from '../../../model/day/RechargeService';
import { neighbours } from '../../../model/neighbours';
import { ShopModel } from './ShopModel';
import { ShopService } from './ShopService';
import { ShopWin } from './ShopWin';

/** Brings the shop. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_SHOP, ShopWin);
  registries.icons.add(GConst.WINDOW_SHOP, { hasRed: () => ShopModel.ins().getTotalRed() > 0 });
  registries.services.add(46, 'shop', () => ShopService.ins());
  RechargeService.ins().rewardsTold.add((bits) => {
    ShopModel.ins().TotalRewardData = bits;
  });
  Object.assign(neighbours.trade, {
    getShopByItemID: (itemId: number) => ShopModel.ins().getShopByItemID(itemId),
    onsendBuyItem: (offer: number, count: number) => ShopService.ins().onsendBuyItem(offer, count),
  });
}
