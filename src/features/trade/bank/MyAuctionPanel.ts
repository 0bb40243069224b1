/*
 * Lists the auctions held in `myTradeRecords` and keeps the list current while the tab is open.
 * Opening the tab draws the rows from the top, while later updates go through `renew`, which tries
 * to leave the visible rows where they are.
 */
import { Panel } from '../../../core/windows/Panel';
import { UI_MyAuctionPnl } from '../../../gen/TradingBank';
import { ListingRows } from './ListingRows';
import { TradeModel } from './TradeModel';
import type { TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';

/** The tab with the auctions in which the player has bid. */
export class MyAuctionPanel extends Panel(UI_MyAuctionPnl) {
  private rows!: ListingRows;

  override onShown(): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onListingsChange);
    this.rows.show(this.sortedAuctions());
    this.updateNullTip();
  }

  protected override onConstruct(): void {
    this.rows = new ListingRows(this.m_cellList);
  }

  private onListingsChange(): void {
    this.rows.renew(this.sortedAuctions());
    this.updateNullTip();
  }

  private sortedAuctions(): readonly TradeRecord[] {
    const { myTradeRecords, sortTradeFun } = TradeModel.ins();
    // Sorts a copy, because `sort` works in place and would reorder the model's own array.
    // Auctions of equal type keep the model's order.
    return [...myTradeRecords].sort(sortTradeFun);
  }

  /** Shows a text if the player hasn't bid in any auction. */
  private updateNullTip(): void {
    this.m_nullTip.visible = TradeModel.ins().myTradeRecords.length === 0;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MyAuctionPnl.URL]: MyAuctionPanel;
  }
}
