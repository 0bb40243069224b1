import { UI_ShopItem } from '../../../gen/Shop';
import { itemOf } from '../../../model/item/SItem';
import { ShopModel, type ShopOffer } from '../../../model/trade/ShopModel';
import { SwingingName } from '../../../ui/SwingingName';

/** How a name scrolls that is too long for the card. */
const PACE = { msAPixel: 20, pauseMs: 2000 };

/** A card with an offer in the list of the shop. */
export class ShopItemCell extends UI_ShopItem {
  private itemTitle!: SwingingName;

  setData(offer: ShopOffer, isSelected: boolean): void {
    const item = itemOf(offer.entry);
    this.m_icon.setData(item);
    const { name1 = '', field4 = '' } = item.getLocalInfo ?? {};
    this.itemTitle.show(name1, field4);
    this.m_costTxt.text = `${offer.cost}`;
    this.m_c1.selectedIndex = isSelected ? 1 : 0;
    this.m_c2.selectedIndex = offer.costType - 1;
    this.m_c3.selectedIndex = offer.itemType;
    this.grayed = ShopModel.ins().remaining(offer) === 0;
  }

  protected override onConstruct(): void {
    const frame = this.m_itemName;
    this.itemTitle = new SwingingName(frame.m_txt, frame, PACE);
    frame.listen('hidden', this.itemTitle, this.itemTitle.stop);
    // A click on the item selects the offer. It doesn't show the item's tip.
    this.m_icon.isShowClickTips = false;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ShopItem.URL]: ShopItemCell;
  }
}
