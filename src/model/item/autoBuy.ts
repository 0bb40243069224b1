import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { RoleModel } from '../role/RoleModel';
import { SettingModel } from '../settings/SettingModel';
import { ShopModel } from '../trade/ShopModel';
import { ShopService } from '../trade/ShopService';
import { BagModel } from './BagModel';

const SCROLLS: readonly number[] = [ItemConst.HUI_CHENG_ITEM, ItemConst.RANDOM_ITEM];
/** The `shopType` of goods that cost gold. All other goods cost ingots. */
const GOLD_SHOP = 1;

/**
 * Buys new scrolls for a player who has run out of them, if his settings ask for it. Returns false when nothing is
 * bought.
 */
export function buyScrolls(configId: number): boolean {
  const { autoBuyGoHome, autoBuyGoHomeValue: count } = SettingModel.ins().data;
  if (!autoBuyGoHome || !SCROLLS.includes(configId) || !ConfigData.ins().ItemCfg[configId]) return false;
  if (BagModel.ins().residueGridNum() <= 1) return false;
  const offer = ShopModel.ins().getShopByItemID(configId);
  if (!offer) return false;
  const cost = offer.cost * count;
  const { gold, ingot } = RoleModel.ins().info;
  const canPay = offer.shopType === GOLD_SHOP ? gold >= cost : ingot > cost;
  if (canPay) ShopService.ins().onsendBuyItem(offer.id, count);
  return canPay;
}
