/*
 * Draws one sale with its price, goods and remaining time, and buys it once the player has
 * confirmed. `updateCell` replaces both the record and the click check, so a row that is reused
 * acts on the sale it shows now.
 */
import { Scope } from '../../../core/Scope';
import { clockText } from '../../../core/texts/times';
import { UI_MarketCell } from '../../../gen/TradingBank';
import { askToPay } from '../../../ui/costs';
import { ingots, showGoods, showPrice } from './goods';
import type { ListingCell } from './ListingRows';
import type { TradeRecord } from './TradeRecord';
import { TradeService } from './TradeService';

/** A row in the list of items that other players sell. */
export class TradeMarketCell extends UI_MarketCell implements ListingCell {
  private readonly scope = new Scope(this);
  private record: TradeRecord | null = null;
  private acceptsClicks = (): boolean => true;

  updateCell(record: TradeRecord, acceptsClicks: () => boolean): void {
    const { entry, count, price, time } = record;
    this.record = record;
    this.acceptsClicks = acceptsClicks;
    this.m_c1.selectedIndex = 0;
    showPrice(this.m_totalPrice, price);
    showGoods(this.m_item, this.m_itemName, entry, count);
    this.scope.countdown(time, this.showTime);
  }

  protected override onConstruct(): void {
    this.m_buyBtn.onClick(this, this.buy);
    // The countdown belongs to this row's scope and is released when the row is hidden; the next
    // `updateCell` starts one again.
    this.listen('hidden', this, () => this.scope.release());
  }

  private showTime(seconds: number): void {
    this.m_remainTime.text = clockText(seconds);
  }

  private buy(): void {
    const { record } = this;
    if (!record || !this.acceptsClicks()) return;
    // Taken before the question appears, so that the purchase uses the id and price the player was
    // asked about, even if the row has received another record since.
    const { id, price } = record;
    askToPay(this, ingots(price), `是否消耗${price}元宝进行购买?`, () => TradeService.ins().buy(id, price));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MarketCell.URL]: TradeMarketCell;
  }
}
