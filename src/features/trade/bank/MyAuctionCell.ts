import { AuctionBankCell } from './AuctionBankCell';
import { showPrice } from './goods';

/** An auction in which the player has bid: its prices say whether he can go on. */
export class MyAuctionCell extends AuctionBankCell {
  protected override showPrices(current: number, atOnce: number): void {
    showPrice(this.m_curPrice, current);
    showPrice(this.m_totalPrice, atOnce);
  }
}
