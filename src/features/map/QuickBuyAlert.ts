import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { Popup } from '../../core/windows/Popup';
import { UI_QuickBuyAlert, type UI_ShopItem } from '../../gen/Main';
import { BagModel } from '../../model/item/BagModel';
import type { Cost } from '../../model/item/cost';
import { BagEvent } from '../../model/item/events';
import { SItem } from '../../model/item/SItem';
import { SkillModel } from '../../model/skill/SkillModel';
import { ShopModel, type ShopOffer } from '../../model/trade/ShopModel';
import { ShopService } from '../../model/trade/ShopService';
import { canPay, showNeed } from '../../ui/costs';

/** The `costType` of offers that cost gold. All others cost ingots. */
const GOLD = 1;
/** The page of an item's layout without a sign for money. */
const NO_MONEY = -1;

const priceOf = ({ costType, cost }: ShopOffer): Cost => [
  costType === GOLD ? ItemConst.JIN_BI : ItemConst.YUAN_BAO,
  cost,
];

/** A small shop with the items that are on quick keys by default, such as scrolls. */
export class QuickBuyAlert extends Popup<UI_QuickBuyAlert> {
  constructor() {
    super(UI_QuickBuyAlert);
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (index, item) => this.showItem(SkillModel.ins().popAry[index], item);
  }

  override onShown(): void {
    this.scope.on(BagEvent.BAG_DATA_UPDATE, () => this.fill());
  }

  protected override fill(): void {
    this.view.m_list.numItems = SkillModel.ins().popAry.length;
  }

  private showItem(itemId: number, row: UI_ShopItem): void {
    const item = Object.assign(new SItem(), { configId: itemId, num: 1, containerId: -1 });
    row.m_item.setData(item, 0, -1);
    row.m_nameTxt.text = ConfigData.ins().ItemCfg[itemId]?.name1 ?? '';
    row.m_numTxt.text = `${BagModel.ins().getItemCount(itemId)}`;
    const offer = ShopModel.ins().getShopByItemID(itemId);
    row.m_costTxt.text = '';
    row.m_sureBtn.setClick(this, () => buy(offer));
    row.m_c1.selectedIndex = offer ? offer.costType - 1 : NO_MONEY;
    if (offer) showNeed(row.m_costTxt, priceOf(offer), { needOnly: true });
  }
}

/** Buys one item. Does nothing if the shop doesn't sell it. */
function buy(offer: ShopOffer | undefined): void {
  if (offer && canPay([priceOf(offer)])) ShopService.ins().onsendBuyItem(offer.id, 1);
}
