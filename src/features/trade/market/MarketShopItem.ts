import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { UI_ShopItem } from '../../../gen/Market';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { askToPay, paymentQuestion, tellAndShowWays } from '../../../ui/costs';
import { MarketCfgModel, type MarketOffer, TierKind } from './MarketCfgModel';
import { MarketService } from './MarketService';

const GOLD = 1;
const Page = { offered: 0, locked: 1, soldOut: 2 } as const;
const LOCKED_GROUND = 'ui://Common1/item_bg_003';

/** An offer of the market. */
export class MarketShopItem extends UI_ShopItem {
  private offer: MarketOffer | null = null;

  setData(offer: MarketOffer): void {
    const model = MarketCfgModel.ins();
    const left = model.leftOf(offer);
    const { num, cost, discount } = model.termsOf(offer);
    const isOpen = model.isOpen(offer);
    const icon = this.m_icon as ItemBigGrid;
    this.offer = offer;
    this.m_buycount.setVar('count', `${left}/${offer.limitBuy}`);
    this.m_discountBg.visible = this.m_discountNum.visible = offer.discount.length > 0;
    this.m_discountNum.text = `${discount}折`;
    this.m_itemName.text = offer.name;
    this.m_c2.selectedIndex = isOpen ? offer.costType : 0;
    this.m_c1.selectedIndex = isOpen ? (left > 0 ? Page.offered : Page.soldOut) : Page.locked;
    icon.setData(itemOf(offer.entry, num));
    if (!isOpen) icon.m_gradeBg.url = LOCKED_GROUND;
    this.m_cost.text = isOpen ? (offer.costType > 0 ? `${cost}` : '免费') : '???';
  }

  protected override onConstruct(): void {
    this.m_itemGroup.onClick(this, this.buy);
  }

  private buy(): void {
    const { offer } = this;
    const model = MarketCfgModel.ins();
    if (!offer) return;
    if (!model.isOpen(offer)) tellWhatOpens(offer);
    else if (model.leftOf(offer) === 0) return;
    else if (offer.costType > 0) askToBuy(offer);
    else MarketService.ins().onsendBuyItem(offer.id);
  }
}

function tellWhatOpens({ shopType, shopLimit }: MarketOffer): void {
  const { zslevel } = RoleModel.ins().info;
  if (shopType === TierKind.level) notices.alert('您的等级不足解锁，请继续努力');
  if (shopType !== TierKind.turn) return;
  const text = `${shopLimit}转可解锁该档位<br>(我的转生等级：${zslevel}转，完成任务提升转生等级)`;
  const run = () => ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
  notices.offer(text, notices, { label: '前往转生', run });
}

/** Asks before it costs anything; what is asked for is what will be paid. */
function askToBuy(offer: MarketOffer): void {
  const { num, cost } = MarketCfgModel.ins().termsOf(offer);
  const isGold = offer.costType === GOLD;
  const price: Cost = [isGold ? ItemConst.JIN_BI : ItemConst.YUAN_BAO, cost];
  const goods = `${num}个${ConfigData.ins().ItemCfg[offer.entry]?.name1 ?? ''}`;
  const buy = () => {
    // Another purchase has changed the price meanwhile.
    if (MarketCfgModel.ins().termsOf(offer).cost === cost) MarketService.ins().onsendBuyItem(offer.id);
  };
  askToPay(
    MarketService.ins(),
    price,
    paymentQuestion(price, `购买${goods}`),
    buy,
    isGold ? undefined : tellAndShowWays('元宝不足，无法购买'),
  );
}
