import { GConst } from '../../core/GConst';
import { BaseView, PackageSource } from '../../core/windows/BaseView';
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
import { RedGroupEnum } from '../../model/red/redIds';
import { Packages } from '../../toolkit';
import { byRule, Tabs } from '../../ui/Tabs';
import { BagBinderEx } from '../bag/BagBinderEx';
import { AttributePnl } from './AttributePnl';
import { FashionPanel } from './fashion/FashionPanel';
import { FashionTitleView } from './fashion/FashionTitleView';
import { MeritoriousPanel } from './MeritoriousPanel';
import { RoleProPanel } from './RoleProPanel';

const ID = GConst.WINDOW_MODULE_ROLE;
/** Number of the tab with the official rank in the table of opening rules. */
const RANK_RULE = 2;
/** Number of the tab with the fashions in the table of opening rules. */
const FASHION_RULE = 3;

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

/**
 * The window of the player's own role. Its tabs show the equipment with the attributes, the official rank, and the
 * fashions.
 */
export class RoleView extends BaseView<UI_RoleView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_RoleView);
    // The bag's package contains the background of the figure, so it must be loaded, too.
    this.addSource(new PackageSource('Bag'));
    this.modal = true;
    this.isClearRes = false;
    bindPanels();
  }

  override InitUI(): void {
    const { m_c2, m_tab1, m_tab2, m_proView, m_rankView, m_fashionView } = this.view;
    this.tabs = new Tabs(m_c2, [
      { page: m_proView },
      {
        page: m_rankView,
        button: m_tab1,
        isOpen: byRule(ID, RANK_RULE),
        isHidden: true,
        red: RedGroupEnum.RoleRank,
      },
      {
        page: m_fashionView,
        button: m_tab2,
        isOpen: byRule(ID, FASHION_RULE),
        isHidden: true,
        red: RedGroupEnum.Fashion,
      },
    ]);
    this.center(true);
  }

  override onShown(): void {
    this.tabs.open(this.scope, this.data);
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }
}
