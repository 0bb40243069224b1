import type { UI_MyAuctionCell } from '../../../gen/TradingBank';
import { AuctionBankCell } from './AuctionBankCell';
import { showPrice } from './goods';

/** A row in the list of auctions in which the player has bid. Prices that he can't pay are red. */
export class MyAuctionCell extends AuctionBankCell {
  protected override showPrices(highestBid: number, purchasePrice: number): void {
    showPrice(this.m_curPrice, highestBid);
    showPrice(this.m_totalPrice, purchasePrice);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MyAuctionCell.URL]: MyAuctionCell;
  }
}
