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

/** The hunt for treasure: draws, what they brought, and what points are given for. */
export class TreasureWin extends BaseView<UI_TreasureWin> {
  private tabs!: Tabs;

  constructor() {
    super(UI_TreasureWin);
    this.modal = true;
    // The counter of the shop.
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
      { page: m_treasure as TreasureView, button: m_tab1, red: () => TreasureModel.ins().redReward() },
      { page: m_bag as TreasureBagView },
      { page: m_shop as TreasureShopView },
    ]);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(TreasureEvent.UPDATA_RED_TREASURE, () => this.tabs.refresh());
    this.tabs.open(this.scope, null, this.wishedTab ?? Math.max(this.view.m_c1.selectedIndex, 0));
  }

  override onReopened(): void {
    this.tabs.reopen(null, this.wishedTab);
  }

  /** Lists count tabs from 0. */
  private get wishedTab(): number | null {
    const { data } = this;
    return Array.isArray(data) ? Number(data[0]) || 0 : askedTab(data);
  }
}
