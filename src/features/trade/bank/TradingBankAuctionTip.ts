import { GConst } from '../../../core/GConst';
import { UI_TradingBankAuctionTip } from '../../../gen/TradingBank';
import { showGoods } from './goods';
import { ListingTip } from './ListingTip';
import { TradeModel } from './TradeModel';
import type { TradeRecord } from './TradeRecord';

/** The pop-up in which a player bids in an auction. The server accepts only one amount, which the pop-up shows. */
export class TradingBankAuctionTip extends ListingTip<UI_TradingBankAuctionTip> {
  constructor() {
    super(UI_TradingBankAuctionTip);
  }

  override InitUI(): void {
    this.view.m_priceBtn.onClick(this, this.pay);
    this.view.m_cancelBtn.onClick(this, this.hide);
  }

  protected override priceOf(record: TradeRecord): number {
    return (record.bidding || record.price) + this.raiseOf(record);
  }

  protected override draw(record: TradeRecord): void {
    const { view } = this;
    // A player who has the highest bid already can't bid again.
    if (record.bidder === GConst.MYID) {
      this.hide();
      return;
    }
    showGoods(view.m_chooseItem, view.m_itemName, record.entry, record.count);
    view.m_curPrice.text = `${record.bidding || record.price}`;
    view.m_addlPrice.text = `${this.raiseOf(record)}`;
    view.m_totalPrice.text = `${this.priceOf(record)}`;
  }

  /** How much the next bid must be above the last one. The first bid is the start price itself. */
  private raiseOf({ bidding, entry }: TradeRecord): number {
    return bidding > 0 ? (TradeModel.ins().getTradeCenterRegularById(entry)?.markupPrice ?? 0) : 0;
  }
}
