import { UI_ShopItem } from '../../../gen/Treasure';
import { itemOf } from '../../../model/item/SItem';
import { SwingingName } from '../../../ui/SwingingName';
import type { TreasureGood } from './records';

/** How fast a name scrolls if it is too long for its field. */
const PACE = { msAPixel: 20, pauseMs: 2000 };

/** A card with an item that the player can buy with treasure points. */
export class TreasureShopItem extends UI_ShopItem {
  private name1!: SwingingName;

  setData({ aim, num, count }: TreasureGood, isSelected: boolean): void {
    const item = itemOf(aim, num);
    this.m_item.setData(item);
    const { name1 = '', field4 = '' } = item.getLocalInfo ?? {};
    this.name1.show(name1, field4);
    this.m_costTxt.text = `${count}`;
    this.m_c1.selectedIndex = isSelected ? 1 : 0;
  }

  protected override onConstruct(): void {
    super.onConstruct();
    const frame = this.m_itemName;
    this.name1 = new SwingingName(frame.m_txt, frame, PACE);
    frame.listen('hidden', this.name1, this.name1.stop);
    this.m_item.isShowClickTips = false;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ShopItem.URL]: TreasureShopItem;
  }
}
