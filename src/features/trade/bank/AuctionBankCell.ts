import { singleton } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { clockText } from '../../../core/texts/times';
import { UI_AuctionBankCell } from '../../../gen/TradingBank';
import { canPay } from '../../../ui/costs';
import { ingots, showGoods } from './goods';
import type { ListingCell } from './ListingRows';
import { TradeModel } from './TradeModel';
import { STradeType, type TradeRecord } from './TradeRecord';
import { TradeService } from './TradeService';
import { TradingBankAuctionTip } from './TradingBankAuctionTip';
import { TradingBankBuyTip } from './TradingBankBuyTip';

/** Asks a player who has made the highest bid whether he wants to buy the lot at once. */
const purchaseQuestion = (price: number): string =>
  `当前您的出价最高,是否确认继续一口价购买？(上次竞价金额会直接返还)<br>一口价：${price}元宝`;

/** A row in the list of auctions. The player can bid for the lot, or buy it at once for a higher price. */
export class AuctionBankCell extends UI_AuctionBankCell implements ListingCell {
  private readonly scope = new Scope(this);
  private record: TradeRecord | null = null;
  private acceptsClicks = (): boolean => true;

  updateCell(record: TradeRecord, acceptsClicks: () => boolean): void {
    const { entry, type, bidder, bidding, price, maxPrice, time, count } = record;
    this.record = record;
    this.acceptsClicks = acceptsClicks;
    this.m_c1.selectedIndex = 0;
    this.m_c2.selectedIndex = type === STradeType.WORLD ? 1 : 0;
    const canBuyAtOnce = maxPrice > 0 && TradeModel.ins().getTradeCenterRegularById(entry)?.maxPrice !== 0;
    this.m_c3.selectedIndex = canBuyAtOnce ? 0 : 1;
    // Before the first bid, the start price is shown.
    this.showPrices(bidding || price, maxPrice);
    this.m_maxTip.visible = bidder === GConst.MYID;
    showGoods(this.m_item, this.m_itemName, entry, count);
    this.scope.countdown(time, this.showTime);
  }

  /** Writes the highest bid and the price at which the lot can be bought at once. */
  protected showPrices(highestBid: number, purchasePrice: number): void {
    this.m_curPrice.text = `${highestBid}`;
    this.m_totalPrice.text = `${purchasePrice}`;
  }

  protected override onConstruct(): void {
    this.m_priceBtn.onClick(this, this.bid);
    this.m_buyBtn.onClick(this, this.buy);
    this.listen('hidden', this, () => this.scope.release());
  }

  private showTime(seconds: number): void {
    this.m_remainTime.text = clockText(seconds);
  }

  private bid(): void {
    const { record } = this;
    if (!record || !this.acceptsClicks()) return;
    if (record.bidder === GConst.MYID) notices.tip('您的出价最高无法竞拍');
    else singleton(TradingBankAuctionTip).open(record.id);
  }

  /** Opens the pop-up or the question with which the player buys the lot at once. */
  private buy(): void {
    const { record } = this;
    if (!record || !this.acceptsClicks() || !canPay([ingots(record.maxPrice)])) return;
    const { id, bidder, maxPrice } = record;
    if (bidder !== GConst.MYID) singleton(TradingBankBuyTip).open(id);
    else notices.confirm(purchaseQuestion(maxPrice), this, () => TradeService.ins().buy(id, maxPrice));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_AuctionBankCell.URL]: AuctionBankCell;
  }
}
