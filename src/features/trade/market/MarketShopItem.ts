import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { UI_ShopItem } from '../../../gen/Market';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { askToPay, paymentQuestion, tellAndShowWays } from '../../../ui/costs';
import { MarketCfgModel, type MarketOffer, TierKind } from './MarketCfgModel';
import { MarketService } from './MarketService';

/** `costType` of offers that cost gold. */
const GOLD = 1;
/** The pages of a card, by the state of its offer. */
const Page = { onSale: 0, locked: 1, soldOut: 2 } as const;
/** Background of the item while the offer is locked. */
const LOCKED_BACKGROUND = 'ui://Common1/item_bg_003';

function pageOf(offer: MarketOffer): number {
  const model = MarketCfgModel.ins();
  if (!model.isOpen(offer)) return Page.locked;
  return model.purchasesLeft(offer) > 0 ? Page.onSale : Page.soldOut;
}

function priceText(offer: MarketOffer): string {
  const model = MarketCfgModel.ins();
  if (!model.isOpen(offer)) return '???';
  return offer.costType > 0 ? `${model.nextPurchase(offer).cost}` : '免费';
}

/** A card with an offer of the market. A click buys it. */
export class MarketShopItem extends UI_ShopItem {
  private offer: MarketOffer | null = null;

  setData(offer: MarketOffer): void {
    const model = MarketCfgModel.ins();
    const { num, discount } = model.nextPurchase(offer);
    const isOpen = model.isOpen(offer);
    const icon = this.m_icon;
    this.offer = offer;
    this.m_buycount.setVar('count', `${model.purchasesLeft(offer)}/${offer.limitBuy}`);
    const hasDiscount = offer.discount.length > 0;
    this.m_discountBg.visible = hasDiscount;
    this.m_discountNum.visible = hasDiscount;
    this.m_discountNum.text = `${discount}折`;
    this.m_itemName.text = offer.name;
    this.m_c2.selectedIndex = isOpen ? offer.costType : 0;
    this.m_c1.selectedIndex = pageOf(offer);
    icon.setData(itemOf(offer.entry, num));
    if (!isOpen) icon.m_gradeBg.url = LOCKED_BACKGROUND;
    this.m_cost.text = priceText(offer);
  }

  protected override onConstruct(): void {
    this.m_itemGroup.onClick(this, this.buy);
  }

  private buy(): void {
    const { offer } = this;
    const model = MarketCfgModel.ins();
    if (!offer) return;
    if (!model.isOpen(offer)) explainLock(offer);
    else if (model.purchasesLeft(offer) === 0) return;
    else if (offer.costType > 0) askToBuy(offer);
    else MarketService.ins().onsendBuyItem(offer.id);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ShopItem.URL]: MarketShopItem;
  }
}

/** Tells the player why an offer is locked. If he lacks a reincarnation level, offers to open the window for it. */
function explainLock({ shopType, shopLimit }: MarketOffer): void {
  const { zslevel } = RoleModel.ins().info;
  if (shopType === TierKind.level) notices.alert('您的等级不足解锁，请继续努力');
  if (shopType !== TierKind.reincarnation) return;
  const text = `${shopLimit}转可解锁该档位<br>(我的转生等级：${zslevel}转，完成任务提升转生等级)`;
  const run = () => ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
  notices.offer(text, notices, { label: '前往转生', run });
}

/** Buys an offer after the player has confirmed the price. */
function askToBuy(offer: MarketOffer): void {
  const { num, cost } = MarketCfgModel.ins().nextPurchase(offer);
  const isGold = offer.costType === GOLD;
  const price: Cost = [isGold ? ItemConst.JIN_BI : ItemConst.YUAN_BAO, cost];
  const goods = `${num}个${ConfigData.ins().ItemCfg[offer.entry]?.name1 ?? ''}`;
  const buy = () => {
    // Another purchase may have changed the price while the question was open.
    const isSamePrice = MarketCfgModel.ins().nextPurchase(offer).cost === cost;
    if (isSamePrice) MarketService.ins().onsendBuyItem(offer.id);
  };
  askToPay(
    MarketService.ins(),
    price,
    paymentQuestion(price, `购买${goods}`),
    buy,
    isGold ? undefined : tellAndShowWays('元宝不足，无法购买'),
  );
}
