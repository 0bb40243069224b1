import { UI_MySellCell } from '../../../gen/TradingBank';
import { showGoods } from './goods';
import type { ListingCell } from './ListingRows';
import type { TradeRecord } from './TradeRecord';
import { TradeService } from './TradeService';

/** Something that the player sells, and may take back. */
export class MySellCell extends UI_MySellCell implements ListingCell {
  private id = 0;
  private isSteady = (): boolean => true;

  updateCell({ id, entry, count, price }: TradeRecord, isSteady: () => boolean): void {
    this.id = id;
    this.isSteady = isSteady;
    this.m_c1.selectedIndex = 0;
    this.m_totalPrice.text = `${price}`;
    showGoods(this.m_item, this.m_itemName, entry, count);
  }

  protected override onConstruct(): void {
    this.m_cancelBtn.onClick(this, () => {
      if (this.isSteady()) TradeService.ins().takeBack(this.id);
    });
  }
}
