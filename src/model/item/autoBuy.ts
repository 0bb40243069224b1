import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { RoleModel } from '../role/RoleModel';
import { SettingModel } from '../settings/SettingModel';
import { ShopModel } from '../trade/ShopModel';
import { ShopService } from '../trade/ShopService';
import { BagModel } from './BagModel';

const SCROLLS: readonly number[] = [ItemConst.HUI_CHENG_ITEM, ItemConst.RANDOM_ITEM];
const GOLD_SHOP = 1;

/** Buys scrolls that have run out, as the player's settings say; false when nothing is bought. */
export function buyScrolls(configId: number): boolean {
  const { autoBuyGoHome, autoBuyGoHomeValue: count } = SettingModel.ins().data;
  if (!ConfigData.ins().ItemCfg[configId] || !SCROLLS.includes(configId) || !autoBuyGoHome) return false;
  if (BagModel.ins().residueGridNum() <= 1) return false;
  const offer = ShopModel.ins().getShopByItemID(configId);
  if (!offer) return false;
  const cost = offer.cost * count;
  const { gold, ingot } = RoleModel.ins().info;
  const canPay = offer.shopType === GOLD_SHOP ? gold >= cost : ingot > cost;
  if (canPay) ShopService.ins().onsendBuyItem(offer.id, count);
  return canPay;
}
