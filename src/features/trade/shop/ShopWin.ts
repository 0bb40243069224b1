import { BaseView } from '../../../core/BaseView';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ShopBinder, UI_ShopWin } from '../../../gen/Shop';
import { ShopBinderEx } from './ShopBinderEx';
import { ShopModel } from './ShopModel';
import type { ShopView } from './ShopView';

const RECHARGE = 2;
/** The rule by which recharging opens. */
const RECHARGE_RULE = 3;

/** What a tab shows. */
interface ShopPanel {
  show(tab: number, itemId: number): void;
  hide(): void;
}

/** The shop: for gold, for ingots, for money and for companions. */
export class ShopWin extends BaseView<UI_ShopWin> {
  /** The tab and an item to look at; or the tab, counted from 1. */
  declare data: readonly number[] | { tab?: number } | null;
  private tab = 0;
  private itemId = 0;
  private panel: ShopPanel | null = null;

  constructor() {
    super(UI_ShopWin);
    this.modal = true;
    ShopBinder.bindAll();
    ShopBinderEx.bindAll();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_c1.listen('change', this, this.onTab);
    this.center();
  }

  override onShown(): void {
    this.scope.on(ShopEvent.SHOP_DATA_UPDATE_TAB, (tab) => {
      this.view.m_c1.selectedIndex = tab;
    });
    this.scope.on(ActivityEvent.GET_MY_MONEY, this.showRed);
    this.showRed();
    this.openPage();
  }

  override onReopened(): void {
    this.openPage();
  }

  override onHide(): void {
    this.panel?.hide();
    this.panel = null;
  }

  private get panels(): readonly (ShopPanel | undefined)[] {
    const offers = this.view.m_shopview as ShopView;
    return [offers, offers];
  }

  private showRed(): void {
    this.view.m_tab3.m_isred.selectedIndex = ShopModel.ins().getTotalRed();
  }

  private openPage(): void {
    const { m_c1 } = this.view;
    const [tab, itemId = 0] = wishOf(this.data) ?? [this.tab];
    this.itemId = itemId;
    if (m_c1.selectedIndex === tab) this.onTab();
    else m_c1.selectedIndex = tab;
  }

  private onTab(): void {
    const { m_c1 } = this.view;
    const tab = m_c1.selectedIndex;
    const panel = this.panels[tab];
    const isOpen = tab !== RECHARGE || ViewOpenManager.ins.isOpenByWinId(GConst.WINDOW_SHOP, RECHARGE_RULE);
    if (!panel || !isOpen) {
      m_c1.selectedIndex = this.tab === tab ? 0 : this.tab;
      return;
    }
    if (panel !== this.panel || tab !== this.tab || this.itemId > 0) {
      this.panel?.hide();
      this.panel = panel;
      panel.show(tab, this.itemId);
    }
    this.tab = tab;
    this.itemId = 0;
  }
}

/** Links and tables count tabs from 1. */
function wishOf(data: ShopWin['data']): readonly number[] | null {
  if (!data) return null;
  if (!('tab' in data)) return data as readonly number[];
  return data.tab !== undefined && data.tab >= 0 ? [Math.max(data.tab - 1, 0)] : null;
}
