import { UI_MySellCell } from '../../../gen/TradingBank';
import { showGoods } from './goods';
import type { ListingCell } from './ListingRows';
import type { TradeRecord } from './TradeRecord';
import { TradeService } from './TradeService';

/** A row in the list of the player's own sales. A button takes the item back. */
export class MySellCell extends UI_MySellCell implements ListingCell {
  /** Id of the sale. */
  private id = 0;
  private acceptsClicks = (): boolean => true;

  updateCell({ id, entry, count, price }: TradeRecord, acceptsClicks: () => boolean): void {
    this.id = id;
    this.acceptsClicks = acceptsClicks;
    this.m_c1.selectedIndex = 0;
    this.m_totalPrice.text = `${price}`;
    showGoods(this.m_item, this.m_itemName, entry, count);
  }

  protected override onConstruct(): void {
    this.m_cancelBtn.onClick(this, this.takeBack);
  }

  private takeBack(): void {
    if (this.acceptsClicks()) TradeService.ins().takeBack(this.id);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MySellCell.URL]: MySellCell;
  }
}
