import { BaseView, PackageSource } from '../../core/BaseView';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { type Page, ShownPage } from '../../core/ShownPage';
import { BagBinder } from '../../gen/Bag';
import {
  RoleBinder,
  UI_AttributePnl,
  UI_FashionTitleView,
  UI_FashionView,
  UI_proView,
  UI_RankView,
  UI_RoleView,
} from '../../gen/Role';
import { RedPointManager } from '../../model/red/RedPointManager';
import { RedGroupEnum } from '../../model/red/redIds';
import { Packages } from '../../toolkit';
import { BagBinderEx } from '../bag/BagBinderEx';
import { AttributePnl } from './AttributePnl';
import { FashionPanel } from './fashion/FashionPanel';
import { FashionTitleView } from './fashion/FashionTitleView';
import { MeritoriousPanel } from './MeritoriousPanel';
import { RoleProPanel } from './RoleProPanel';

/** Number of the opening rule of each tab. */
const ruleOf = (tab: number) => tab + 1;
const LAST_TAB = 2;

function bindPanels(): void {
  RoleBinder.bindAll();
  BagBinder.bindAll();
  BagBinderEx.bindAll();
  Packages.bind(UI_AttributePnl.URL, AttributePnl);
  Packages.bind(UI_proView.URL, RoleProPanel);
  Packages.bind(UI_RankView.URL, MeritoriousPanel);
  Packages.bind(UI_FashionTitleView.URL, FashionTitleView);
  Packages.bind(UI_FashionView.URL, FashionPanel);
}

/** The own role: its equipment and attributes, its official rank, and its fashions. */
export class RoleView extends BaseView<UI_RoleView> {
  declare data: { tab?: number } | readonly number[] | null;
  private readonly shown = new ShownPage();

  constructor() {
    super(UI_RoleView);
    // The figure stands in the same hall as in the bag.
    this.addSource(new PackageSource('Bag'));
    this.modal = true;
    this.isClearRes = false;
    bindPanels();
  }

  override InitUI(): void {
    this.view.m_c2.listen('change', this, this.onTab);
    this.center();
  }

  override onShown(): void {
    const { m_tab1, m_tab2, m_c2 } = this.view;
    const points = RedPointManager.ins();
    m_tab1.visible = this.isOpen(1);
    m_tab2.visible = this.isOpen(2);
    points.registCaller(RedGroupEnum.RoleRank, this.showRankRed, this);
    points.registCaller(RedGroupEnum.Fashion, this.showFashionRed, this);
    m_c2.selectedIndex = this.wantedTab;
    this.onTab();
  }

  override onHide(): void {
    const points = RedPointManager.ins();
    points.removeCaller(RedGroupEnum.RoleRank, this.showRankRed);
    points.removeCaller(RedGroupEnum.Fashion, this.showFashionRed);
    this.shown.turnTo(null);
    this.data = null;
  }

  private get wantedTab(): number {
    const { data } = this;
    const wanted = data && 'tab' in data && data.tab ? data.tab : Number(Object.values(data ?? {})[0] ?? 1);
    return wanted >= 1 && wanted <= LAST_TAB + 1 ? wanted - 1 : 0;
  }

  private isOpen(tab: number, tip = false): boolean {
    return ViewOpenManager.ins.isOpenByWinId(GConst.WINDOW_MODULE_ROLE, ruleOf(tab), -1, tip);
  }

  private onTab(): void {
    const { m_c2, m_proView, m_rankView, m_fashionView } = this.view;
    const tab = m_c2.selectedIndex;
    if (tab > 0 && !this.isOpen(tab, true)) return;
    this.shown.turnTo([m_proView, m_rankView, m_fashionView][tab] as unknown as Page);
  }

  private showRankRed(isRed: boolean): void {
    this.view.m_tab1.m_isred.selectedIndex = isRed ? 1 : 0;
  }

  private showFashionRed(isRed: boolean): void {
    this.view.m_tab2.m_isred.selectedIndex = isRed ? 1 : 0;
  }
}
