import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { StrengthEvent } from '../../../core/events/StrengthEvent';
import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { pageOf } from '../../../core/windows/Panel';
import { StrengthBinder, UI_StrengthAllView } from '../../../gen/Strength';
import { Page } from '../../../model/equipment/StrengthenModel';
import { BagEvent } from '../../../model/item/events';
import { RedGroupEnum } from '../../../model/red/redIds';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { byRule, Tabs } from '../../../ui/Tabs';
import type { QuenchingPanel } from './QuenchingPanel';
import { StrengthBinderEx } from './StrengthBinderEx';
import type { StrengthPanel } from './StrengthPanel';
import type { StrengthTransferPanel } from './StrengthTransferPanel';

const ID = GConst.WINDOW_MODULE_NEW_STRENTH;

/** The smithy: slots are strengthened and quenched, and attributes handed on to other pieces. */
export class StrengthAllWin extends BaseView<UI_StrengthAllView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_StrengthAllView);
    this.modal = true;
    StrengthBinder.bindAll();
    StrengthBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_c1, m_tab1, m_tab2, m_tab3 } = this.view;
    const [strengthen, quench, transfer] = this.panels.map(pageOf);
    this.setCloseButton(m_frame.getChild('closeButton'));
    this.tabs = new Tabs(m_c1, [
      { page: strengthen, button: m_tab1, red: RedGroupEnum.Strength },
      { page: quench, button: m_tab2, red: RedGroupEnum.Quench },
      { page: transfer, button: m_tab3, isOpen: byRule(ID, Page.transfer), isHidden: true },
    ]);
    this.center(true);
  }

  override onShown(): void {
    const { scope, shown } = this;
    const [strengthen, quench] = this.panels;
    // Panels that are closed are drawn when they open.
    const redraw = (panel: object) => shown() === panel && shown()?.updatePanel();
    scope.on(MyselfEvent.MONEY_CHANGE, () => {
      for (const panel of [strengthen, quench]) if (shown() === panel) panel.upGoldTxt();
    });
    scope.on(StrengthEvent.STRENGTH_INFO_BACK, () => redraw(strengthen));
    scope.on(StrengthEvent.STRENGTH_UP_LEVEL_BACK, (result) => {
      if (shown() === strengthen) strengthen.upResult(result);
    });
    scope.on(StrengthEvent.QUENCHING_INFO_BACK, () => redraw(quench));
    scope.on(MyDetailService.UPDATE_ROLE_EQUIP, () => {
      if (shown() === quench) quench.updateItems();
    });
    scope.on(StrengthEvent.QUENCHING_UP_LEVEL_BACK, (result) => {
      if (shown() === quench) quench.upResult(result);
    });
    scope.on(BagEvent.BAG_DATA_UPDATE, () => shown()?.updateItems());
    this.tabs.open(scope, this.data);
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }

  private get panels() {
    const { m_strenPanel, m_quenPanel, m_transfer } = this.view;
    return [
      m_strenPanel as StrengthPanel,
      m_quenPanel as QuenchingPanel,
      m_transfer as StrengthTransferPanel,
    ] as const;
  }

  private readonly shown = () => this.panels[this.tabs.current];
}
