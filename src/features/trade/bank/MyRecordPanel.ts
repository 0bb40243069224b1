import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { Panel } from '../../../core/windows/Panel';
import { type UI_MyRecordCell, UI_MyRecordPnl } from '../../../gen/TradingBank';
import type { UiObject } from '../../../toolkit';
import { showGoods } from './goods';
import { SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import type { TradeCompleteRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradeService } from './TradeService';
import type { TradeTabNode } from './tabTree';

const [HOUR, DAY] = [3600, 86_400];
/** Members of a group, for what was bought and for what was sold. */
const [BOUGHT, SOLD] = [101, 102];
/** What is asked for: all past trades, or those of a member. */
type Query = readonly [kind: number, subKind: number];
const ALL: Query = [1, 1];
const QUERIES: Record<number, Query> = {
  [BOUGHT]: [3, 1],
  [SOLD]: [3, 2],
};
const nameOf = (thirdID: number) => firstBy(ConfigData.ins().TabClassification, { thirdID })?.thirdTab ?? '';

/** How long ago something was, in its largest unit. */
export function getTradeTimeFormat(seconds: number): string {
  if (seconds < HOUR) return `${Math.ceil(seconds / 60)}分钟`;
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}小时`;
  return seconds < 3 * DAY ? `${Math.floor(seconds / DAY)}天` : '3天前';
}

/** What the player has bought and sold, the latest first. */
export class MyRecordPanel extends Panel(UI_MyRecordPnl) {
  private trades: readonly TradeCompleteRecord[] = [];
  private groups!: SubTabs;
  private query: Query | undefined;
  /** The trades that are known are those of the query. */
  private isAnswered = false;
  /** How many of the player's sales and bids were open when he last asked. */
  private openBefore = 0;

  override onShown(root: TradeTabNode): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_COMPLETE_RECORD, () => {
      this.isAnswered = true;
      this.updateCellList();
    });
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onNews);
    this.groups.open(root);
  }

  protected override onConstruct(): void {
    this.groups = new SubTabs(this.m_tabList, this.ask);
    this.m_cellList.itemRenderer = (i, cell) => this.showTrade(this.trades[i], cell);
  }

  private readonly ask = (): void => {
    const { chosen: tab } = this.groups;
    const query = tab?.isGroup ? ALL : QUERIES[tab?.two ?? 0];
    if (query !== this.query) this.isAnswered = false;
    this.query = query;
    this.openBefore = this.open;
    if (tab?.isGroup) TradeService.ins().askForSales(...QUERIES[SOLD]);
    if (query) TradeService.ins().askForPastTrades(...query);
    this.updateCellList();
  };

  private get open(): number {
    const { myPutRecords, myTradeRecords } = TradeModel.ins();
    return myPutRecords.length + myTradeRecords.length;
  }

  /** One that was open and is gone may have become a trade. */
  private onNews(): void {
    if (this.open < this.openBefore) this.ask();
    this.openBefore = this.open;
  }

  private updateCellList(): void {
    const isKnown = this.query !== undefined && this.isAnswered;
    this.trades = isKnown ? [...TradeModel.ins().myCompleteRecords].sort((a, b) => b.time - a.time) : [];
    this.m_nullTip.visible = this.trades.length === 0 && (isKnown || !this.query);
    this.m_cellList.numItems = this.trades.length;
  }

  private showTrade(trade: TradeCompleteRecord, cell: UiObject): void {
    const { id, num, price, time } = trade;
    const { chosen } = this.groups;
    const row = cell as UI_MyRecordCell;
    row.m_c1.selectedIndex = 0;
    row.m_side.text = nameOf(
      chosen?.isGroup ? (TradeModel.ins().isSale(trade) ? SOLD : BOUGHT) : (chosen?.two ?? 0),
    );
    row.m_remainTime.text = getTradeTimeFormat(Math.max(GConst.MY_LOGIN_INFO.serverTime - time, 1));
    row.m_totalPrice.text = `${price}`;
    showGoods(row.m_item, row.m_itemName, id, num);
  }
}
