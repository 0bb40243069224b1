import { BaseView } from '../../../core/windows/BaseView';
import { TradingBankBinder, type UI_BankTab, UI_TradingBankBaseView } from '../../../gen/TradingBank';
import { Tabs } from '../../../ui/Tabs';
import type { AuctionBankPanel } from './AuctionBankPanel';
import type { MyAuctionPanel } from './MyAuctionPanel';
import type { MyRecordPanel } from './MyRecordPanel';
import type { MySellPanel } from './MySellPanel';
import type { TradeMarketPanel } from './TradeMarketPanel';
import { TradeModel } from './TradeModel';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradingBankBinderEx } from './TradingBankBinderEx';
import { buildTabs, type TradeTabNode } from './tabTree';

const [AUCTIONS, MY_AUCTIONS] = [1, 3];

/** Auctions, what players sell to each other, and the player's own part in both. */
export class TradingBankWin extends BaseView<UI_TradingBankBaseView> {
  /** The tab, counted from 0. */
  declare data: readonly number[] | { tab?: number } | null;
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
      this.view.m_auctionBankPnl as AuctionBankPanel,
      this.view.m_marketPnl as TradeMarketPanel,
      this.view.m_myAuctionPnl as MyAuctionPanel,
      this.view.m_mySellPnl as MySellPanel,
      this.view.m_myRecordPnl as MyRecordPanel,
    ];
    this.tabs = new Tabs(
      m_c1,
      panels.map((panel, i) => ({
        page: { show: () => panel.show(this.roots[i]), hide: () => panel.hide() },
      })),
    );
    m_tabList.itemRenderer = (i, cell) => this.showTab(this.roots[i], cell as UI_BankTab);
    this.center(true);
  }

  override onShown(): void {
    // With each opening the pages begin with their first group again.
    this.roots = buildTabs();
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.showTabs);
    this.showTabs();
    this.tabs.open(this.scope, null, this.wishedTab);
  }

  override onReopened(): void {
    if (this.data) this.tabs.reopen(null, this.wishedTab);
  }

  private get wishedTab(): number {
    const { data } = this;
    const tab = Number(Array.isArray(data) ? data[0] : (data as { tab?: number } | null)?.tab);
    return Math.max(tab || 0, 0);
  }

  private showTabs(): void {
    this.view.m_tabList.numItems = this.roots.length;
  }

  private showTab({ name, belongPnl }: TradeTabNode, tab: UI_BankTab): void {
    tab.title = name;
    tab.m_red.visible =
      (belongPnl === AUCTIONS && TradeModel.ins().checkHasNewItem()) ||
      (belongPnl === MY_AUCTIONS && TradeModel.ins().checkItemBelong());
  }
}
