import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { ShopBinder, UI_ShopWin } from '../../../gen/Shop';
import { ShopModel } from '../../../model/trade/ShopModel';
import { askedTab, byRule, Tabs } from '../../../ui/Tabs';
import { ShopBinderEx } from './ShopBinderEx';

/** Number of the tab with recharges in the table of opening rules. */
const RECHARGE_TAB = 3;

/** Id of the item that the opening data name; 0 for none. */
const itemIn = (data: unknown): number =>
  Number(Array.isArray(data) ? data[1] : (data as { data?: unknown } | null)?.data) || 0;

/** The shop window. Its tabs sell items for gold, items for ingots, ingots for money, and items for companions. */
export class ShopWin extends BaseView<UI_ShopWin> {
  /**
   * The tab to open, and the id of an item to select. A list counts the tabs from 0: `[1, 7]` is the same as
   * `{ tab: 2, data: 7 }`.
   */
  declare data: readonly number[] | { tab?: number; data?: unknown } | null;
  private tabs!: Tabs;

  constructor() {
    super(UI_ShopWin);
    this.modal = true;
    ShopBinder.bindAll();
    ShopBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_c1, m_tab3, m_shopview, m_recharge, m_heroShop } = this.view;
    const offersOf = (tab: number) => ({
      show: (data: unknown) => m_shopview.show(tab, itemIn(data)),
      hide: () => m_shopview.hide(),
    });
    this.setCloseButton(m_frame.getChild('closeButton'));
    this.tabs = new Tabs(m_c1, [
      { page: offersOf(0) },
      { page: offersOf(1) },
      {
        page: m_recharge,
        isOpen: byRule(GConst.WINDOW_SHOP, RECHARGE_TAB),
        button: m_tab3,
        red: () => ShopModel.ins().getTotalRed() > 0,
      },
      { page: m_heroShop },
    ]);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ShopEvent.SHOP_DATA_UPDATE_TAB, (tab) => this.tabs.turnTo(tab));
    this.scope.on(ActivityEvent.GET_MY_MONEY, () => this.tabs.refresh());
    this.tabs.open(this.scope, this.data, this.requestedTab ?? this.view.m_c1.selectedIndex);
  }

  override onReopened(): void {
    this.tabs.reopen(this.data, this.requestedTab);
  }

  /** Index of the tab that the opening data name; null for none. */
  private get requestedTab(): number | null {
    return Array.isArray(this.data) ? this.data[0] : askedTab(this.data);
  }
}
