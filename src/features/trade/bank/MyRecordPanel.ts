import { GConst } from '../../../core/GConst';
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
/** What is asked for: all past trades, or those of a member of the group. */
const ALL = [1, 1] as const;
const QUERIES: Record<number, readonly [kind: number, subKind: number]> = { 101: [3, 1], 102: [3, 2] };

/** How long ago something was, in its largest unit. */
export function getTradeTimeFormat(seconds: number): string {
  if (seconds < HOUR) return `${Math.ceil(seconds / 60)}分钟`;
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}小时`;
  return seconds < 3 * DAY ? `${Math.floor(seconds / DAY)}天` : '3天前';
}

/** What the player has bought and sold, the latest first. */
export class MyRecordPanel extends Panel(UI_MyRecordPnl) {
  /** The window has just been opened. */
  isFresh = true;
  private trades: readonly TradeCompleteRecord[] = [];
  private groups!: SubTabs;

  override onShown(root?: unknown): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_COMPLETE_RECORD, this.updateCellList);
    this.groups.open(root as TradeTabNode | undefined, this.isFresh);
    if (!this.isFresh) this.updateCellList();
    this.isFresh = false;
  }

  protected override onConstruct(): void {
    this.groups = new SubTabs(this.m_tabList, (tab) => this.ask(tab));
    this.m_cellList.itemRenderer = (i, cell) => this.showTrade(this.trades[i], cell);
  }

  private ask(tab: TradeTabNode | undefined): void {
    const query = tab?.isGroup ? ALL : QUERIES[tab?.two ?? 0];
    if (query) TradeService.ins().reqC2116(...query);
    this.updateCellList();
  }

  private updateCellList(): void {
    const { chosen } = this.groups;
    this.trades = chosen ? [...TradeModel.ins.myCompleteRecords].sort((a, b) => b.time - a.time) : [];
    this.m_nullTip.visible = this.trades.length === 0;
    this.m_cellList.numItems = this.trades.length;
  }

  private showTrade({ id, num, price, time }: TradeCompleteRecord, cell: UiObject): void {
    const row = cell as UI_MyRecordCell;
    row.m_c1.selectedIndex = 0;
    row.m_remainTime.text = getTradeTimeFormat(Math.max(GConst.MY_LOGIN_INFO.serverTime - time, 1));
    row.m_totalPrice.text = `${price}`;
    showGoods(row.m_item, row.m_itemName, id, num);
  }
}
