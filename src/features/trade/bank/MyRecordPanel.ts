import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { Panel } from '../../../core/windows/Panel';
import { type UI_MyRecordCell, UI_MyRecordPnl } from '../../../gen/TradingBank';
import { showGoods } from './goods';
import { SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import type { TradeCompleteRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradeService } from './TradeService';
import type { TradeTabNode } from './tabTree';

// Both in seconds.
const HOUR = 3600;
const DAY = 86_400;
/**
 * `thirdID` of the rows in the table `TabClassification` for the buttons "purchases" (`BOUGHT`) and "sales" (`SOLD`).
 */
const BOUGHT = 101;
const SOLD = 102;
/** The two numbers in the request for past trades. They say which trades the server shall send. */
type Query = readonly [kind: number, subKind: number];
const ALL_TRADES: Query = [1, 1];
const QUERIES: Record<number, Query> = {
  [BOUGHT]: [3, 1],
  [SOLD]: [3, 2],
};
/** The word for purchases (`BOUGHT`) or sales (`SOLD`) from the table. */
const nameOf = (thirdID: number) => firstBy(ConfigData.ins().TabClassification, { thirdID })?.thirdTab ?? '';

/** A duration in its largest unit: minutes, hours or days. */
export function getTradeTimeFormat(seconds: number): string {
  if (seconds < HOUR) return `${Math.ceil(seconds / 60)}分钟`;
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}小时`;
  return seconds < 3 * DAY ? `${Math.floor(seconds / DAY)}天` : '3天前';
}

/** The tab with the player's purchases and sales, latest first. */
export class MyRecordPanel extends Panel(UI_MyRecordPnl) {
  private trades: readonly TradeCompleteRecord[] = [];
  private groups!: SubTabs;
  /** The last request; undefined if no group is selected. */
  private query: Query | undefined;
  /** Whether the trades that `query` asks for have arrived. */
  private isAnswered = false;
  /** Number of the player's open sales and bids when it was last checked. */
  private lastOpenCount = 0;

  override onShown(root: TradeTabNode): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_COMPLETE_RECORD, this.onTrades);
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onListingsChange);
    this.groups.open(root);
  }

  protected override onConstruct(): void {
    this.groups = new SubTabs(this.m_tabList, this.ask);
    this.m_cellList.itemRenderer = (i, cell) => this.showTrade(this.trades[i], cell);
  }

  /** Asks for the past trades that the selected button stands for: all, only purchases, or only sales. */
  private readonly ask = (): void => {
    const { selected } = this.groups;
    const query = selected?.isGroup ? ALL_TRADES : QUERIES[selected?.two ?? 0];
    if (query !== this.query) this.isAnswered = false;
    this.query = query;
    this.lastOpenCount = this.openCount;
    // The answer with all trades doesn't say which ones are sales, so the sales are asked for separately.
    if (selected?.isGroup) TradeService.ins().askForSales(...QUERIES[SOLD]);
    if (query) TradeService.ins().askForPastTrades(...query);
    this.updateCellList();
  };

  private onTrades(): void {
    this.isAnswered = true;
    this.updateCellList();
  }

  /** Number of the player's open sales and bids. */
  private get openCount(): number {
    const { myPutRecords, myTradeRecords } = TradeModel.ins();
    return myPutRecords.length + myTradeRecords.length;
  }

  /** Asks for the trades again when an open sale or bid has disappeared: it may have become a trade. */
  private onListingsChange(): void {
    if (this.openCount < this.lastOpenCount) this.ask();
    this.lastOpenCount = this.openCount;
  }

  private updateCellList(): void {
    const isKnown = this.query !== undefined && this.isAnswered;
    this.trades = isKnown ? [...TradeModel.ins().myCompleteRecords].sort((a, b) => b.time - a.time) : [];
    this.m_nullTip.visible = this.trades.length === 0 && (isKnown || !this.query);
    this.m_cellList.numItems = this.trades.length;
  }

  private showTrade(trade: TradeCompleteRecord, row: UI_MyRecordCell): void {
    const { id, num, price, time } = trade;
    row.m_c1.selectedIndex = 0;
    row.m_side.text = nameOf(this.sideOf(trade));
    row.m_remainTime.text = getTradeTimeFormat(Math.max(GConst.MY_LOGIN_INFO.serverTime - time, 1));
    row.m_totalPrice.text = `${price}`;
    showGoods(row.m_item, row.m_itemName, id, num);
  }

  /** Whether a trade was a purchase (`BOUGHT`) or a sale (`SOLD`). */
  private sideOf(trade: TradeCompleteRecord): number {
    const { selected } = this.groups;
    if (!selected?.isGroup) return selected?.two ?? 0;
    return TradeModel.ins().isSale(trade) ? SOLD : BOUGHT;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MyRecordPnl.URL]: MyRecordPanel;
  }
}
