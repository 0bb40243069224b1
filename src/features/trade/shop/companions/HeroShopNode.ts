import { ConfigData } from '../../../../core/ConfigData';
import { notices } from '../../../../core/notices';
import { Lang } from '../../../../core/texts/Lang';
import { UI_ShopNode } from '../../../../gen/Shop';
import { BagModel } from '../../../../model/item/BagModel';
import { itemOf } from '../../../../model/item/SItem';
import { askToPay, paymentQuestion } from '../../../../ui/costs';
import { SwingingName } from '../../../../ui/SwingingName';
import { DrawShopService } from '../../../companion/draws/DrawShopService';
import type { DrawShopOffer } from '../../../companion/draws/HeroDrawModel';

/** How a name scrolls that is too long for the card. */
const PACE = { msAPixel: 20, pauseMs: 2000 };
/** `discount` of an offer that costs its full price. */
const FULL_PRICE = 10_000;
/** A tenth of the full price. */
const TENTH = FULL_PRICE / 10;

/** A card with an offer on the shop's tab for companions. */
export class HeroShopNode extends UI_ShopNode {
  private itemTitle!: SwingingName;
  /** Id of the offer. */
  private id = 0;

  setData([id, bought]: DrawShopOffer): void {
    this.id = id;
    const row = ConfigData.ins().HeroShop[id];
    this.visible = row !== undefined;
    if (!row) return;
    const { item, cost, discount } = row;
    const sold = itemOf(...item);
    this.m_item.setData(sold);
    const { name1 = '', field4 = '' } = sold.getLocalInfo ?? {};
    this.itemTitle.show(name1, field4);
    this.m_c1.selectedIndex = bought > 0 ? 1 : 0;
    this.m_costItem.setData(itemOf(cost[0]));
    this.m_cost.text = `${cost[1]}`;
    const isReduced = discount > 0 && discount < FULL_PRICE;
    this.m_c2.selectedIndex = isReduced ? 0 : 1;
    // In Chinese, a discount is written in tenths of the full price.
    this.m_discount.text = isReduced ? `${discount / TENTH}` : '';
  }

  protected override onConstruct(): void {
    const frame = this.m_name;
    this.itemTitle = new SwingingName(frame.m_txt, frame, PACE);
    frame.listen('hidden', this.itemTitle, this.itemTitle.stop);
    this.m_buyBtn.onClick(this, this.buy);
  }

  private buy(): void {
    const { id } = this;
    const row = ConfigData.ins().HeroShop[id];
    if (!row) return;
    if (BagModel.ins().residueGridNum() < 1) {
      notices.tip(Lang.get('error_1710_10'));
      return;
    }
    const name = ConfigData.ins().ItemCfg[row.item[0]]?.name1 ?? '';
    askToPay(this, row.cost, paymentQuestion(row.cost, `购买${name}`), () => {
      // While the question was open, this card may have got another offer.
      if (this.id === id) DrawShopService.ins().buy(id);
    });
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ShopNode.URL]: HeroShopNode;
  }
}
