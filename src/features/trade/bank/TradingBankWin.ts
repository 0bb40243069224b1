import { BaseView } from '../../../core/windows/BaseView';
import { TradingBankBinder, type UI_BankTab, UI_TradingBankBaseView } from '../../../gen/TradingBank';
import { Tabs } from '../../../ui/Tabs';
import { TradeModel } from './TradeModel';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradingBankBinderEx } from './TradingBankBinderEx';
import { buildTabs, type TradeTabNode } from './tabTree';

/**
 * Numbers of the two tabs that can have a red dot (`belongPnl`): all auctions, and those in which the player has bid.
 */
const AUCTIONS = 1;
const MY_AUCTIONS = 3;

/**
 * The window of the trading bank: auctions, the items that players sell, and the own player's bids, sales and past
 * trades.
 */
export class TradingBankWin extends BaseView<UI_TradingBankBaseView> {
  /** The index of the tab to open, as the first entry of a list or as `tab`. */
  declare data: readonly number[] | { tab?: number } | null;
  /** The tabs with their groups. */
  private roots: TradeTabNode[] = [];
  private tabs!: Tabs;

  constructor() {
    super(UI_TradingBankBaseView);
    TradingBankBinder.bindAll();
    TradingBankBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_c1, m_tabList } = this.view;
    const panels = [
      this.view.m_auctionBankPnl,
      this.view.m_marketPnl,
      this.view.m_myAuctionPnl,
      this.view.m_mySellPnl,
      this.view.m_myRecordPnl,
    ];
    this.tabs = new Tabs(
      m_c1,
      panels.map((panel, i) => ({
        page: { show: () => panel.show(this.roots[i]), hide: () => panel.hide() },
      })),
    );
    m_tabList.itemRenderer = (i, cell) => this.showTab(this.roots[i], cell);
    this.center(true);
  }

  override onShown(): void {
    // Build the tabs again, so that each one starts with its first group.
    this.roots = buildTabs();
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.showTabs);
    this.showTabs();
    this.tabs.open(this.scope, null, this.requestedTab);
  }

  override onReopened(): void {
    if (this.data) this.tabs.reopen(null, this.requestedTab);
  }

  private get requestedTab(): number {
    const { data } = this;
    const tab = Number(Array.isArray(data) ? data[0] : (data as { tab?: number } | null)?.tab);
    return Math.max(tab || 0, 0);
  }

  private showTabs(): void {
    this.view.m_tabList.numItems = this.roots.length;
  }

  private showTab({ name, belongPnl }: TradeTabNode, tab: UI_BankTab): void {
    tab.title = name;
    const hasNewAuctions = belongPnl === AUCTIONS && TradeModel.ins().checkHasNewItem();
    const isOutbid = belongPnl === MY_AUCTIONS && TradeModel.ins().checkItemBelong();
    tab.m_red.visible = hasNewAuctions || isOutbid;
  }
}
