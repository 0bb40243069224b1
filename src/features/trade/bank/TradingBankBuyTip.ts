/*
 * Takes the price from the fixed `maxPrice`, so bids that arrive meanwhile don't change it;
 * `ListingTip` supplies `pay` and `hide`.
 */
import { UI_TradingBankBuyTip } from '../../../gen/TradingBank';
import { showGoods } from './goods';
import { ListingTip } from './ListingTip';
import type { TradeRecord } from './TradeRecord';

/** The pop-up in which a player buys the lot of an auction at once. */
export class TradingBankBuyTip extends ListingTip<UI_TradingBankBuyTip> {
  constructor() {
    super(UI_TradingBankBuyTip);
  }

  override InitUI(): void {
    this.view.m_buyBtn.onClick(this, this.pay);
    this.view.m_cancelBtn.onClick(this, this.hide);
  }

  protected override priceOf({ maxPrice }: TradeRecord): number {
    return maxPrice;
  }

  /**
   * Unlike the bidding pop-up, this one doesn't close for the player with the highest bid.
   */
  protected override draw({ entry, count, maxPrice }: TradeRecord): void {
    const { view } = this;
    showGoods(view.m_chooseItem, view.m_itemName, entry, count);
    view.m_curPrice.text = `${maxPrice}`;
  }
}
