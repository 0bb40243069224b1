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
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, () => this.rows.renew(this.findRecords()));
    this.rows.show(this.findRecords());
  }

  protected override onConstruct(): void {
    this.rows = new ListingRows(this.m_cellList);
  }

  /** The auctions in the order of the list. Also shows a text if there are none. */
  private findRecords(): readonly TradeRecord[] {
    const { myTradeRecords, sortTradeFun } = TradeModel.ins();
    this.m_nullTip.visible = myTradeRecords.length === 0;
    return [...myTradeRecords].sort(sortTradeFun);
  }
}
