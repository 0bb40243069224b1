import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import {
  TreasureBinder,
  UI_ShopItem,
  UI_TreasureBagView,
  UI_TreasureShopView,
  UI_TreasureView,
  UI_TreasureWin,
  UI_WindowFrame1,
} from '../../../gen/Treasure';
import { Packages } from '../../../toolkit';
import { askedTab, Tabs } from '../../../ui/Tabs';
import { TreasureBagView } from './TreasureBagView';
import { TreasureEvent } from './TreasureEvent';
import { TreasureFrame } from './TreasureFrame';
import { TreasureModel } from './TreasureModel';
import { TreasureShopItem } from './TreasureShopItem';
import { TreasureShopView } from './TreasureShopView';
import { TreasureView } from './TreasureView';

/** The window of the treasure hunt, with tabs for the draws, the won items and the points shop. */
export class TreasureWin extends BaseView<UI_TreasureWin> {
  private tabs!: Tabs;

  constructor() {
    super(UI_TreasureWin);
    this.modal = true;
    // The field with which the player chooses how many to buy is part of the package `Shop`.
    this.addSource(new PackageSource('Shop'));
    TreasureBinder.bindAll();
    Packages.bind(UI_WindowFrame1.URL, TreasureFrame);
    Packages.bind(UI_TreasureView.URL, TreasureView);
    Packages.bind(UI_TreasureBagView.URL, TreasureBagView);
    Packages.bind(UI_TreasureShopView.URL, TreasureShopView);
    Packages.bind(UI_ShopItem.URL, TreasureShopItem);
  }

  override InitUI(): void {
    const { m_c1, m_treasure, m_bag, m_shop, m_tab1 } = this.view;
    this.tabs = new Tabs(m_c1, [
      { page: m_treasure, button: m_tab1, red: () => TreasureModel.ins().redReward() },
      { page: m_bag },
      { page: m_shop },
    ]);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(TreasureEvent.UPDATA_RED_TREASURE, () => this.tabs.refresh());
    const lastTab = Math.max(this.view.m_c1.selectedIndex, 0);
    this.tabs.open(this.scope, null, this.requestedTab ?? lastTab);
  }

  override onReopened(): void {
    this.tabs.reopen(null, this.requestedTab);
  }

  /**
   * Index of the tab that the opening data name; null if they name none. For this window, a list like `[1]` counts the
   * tabs from 0, but `{ tab: 1 }` counts them from 1.
   */
  private get requestedTab(): number | null {
    const { data } = this;
    return Array.isArray(data) ? Number(data[0]) || 0 : askedTab(data);
  }
}
