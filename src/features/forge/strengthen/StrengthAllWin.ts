import { BaseView } from '../../../core/BaseView';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { StrengthEvent } from '../../../core/events/StrengthEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { StrengthBinder, UI_StrengthAllView } from '../../../gen/Strength';
import { BagEvent } from '../../../model/item/events';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { QuenchingPanel } from './QuenchingPanel';
import { StrengthBinderEx } from './StrengthBinderEx';
import { Page } from './StrengthenModel';
import type { StrengthPanel } from './StrengthPanel';
import type { StrengthTransferPanel } from './StrengthTransferPanel';

const Tab = { strengthen: 0, quench: 1, transfer: 2 } as const;

/** The smithy: slots are strengthened and quenched, and attributes handed on to other pieces. */
export class StrengthAllWin extends BaseView<UI_StrengthAllView> {
  declare data: { tab?: number } | null;

  constructor() {
    super(UI_StrengthAllView);
    this.modal = true;
    StrengthBinder.bindAll();
    StrengthBinderEx.bindAll();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_c1.listen('change', this, this.onTab);
    this.center();
  }

  override onShown(): void {
    this.listenToAll();
    const { m_c1, m_tab3 } = this.view;
    m_tab3.visible = ViewOpenManager.ins.isOpenByWinId(GConst.WINDOW_MODULE_NEW_STRENTH, Page.transfer);
    const tab = Math.max(this.data?.tab ?? 0, 1) - 1;
    if (m_c1.selectedIndex === tab) this.onTab();
    else m_c1.selectedIndex = tab;
  }

  override onHide(): void {
    const redPoints = RedPointManager.ins();
    redPoints.removeCaller(RedGroupEnum.Strength, this.showStrengthRed);
    redPoints.removeCaller(RedGroupEnum.Quench, this.showQuenchRed);
    for (const panel of this.panels) panel.initPanel(false);
  }

  private get strengthPanel(): StrengthPanel {
    return this.view.m_strenPanel as StrengthPanel;
  }

  private get quenchPanel(): QuenchingPanel {
    return this.view.m_quenPanel as QuenchingPanel;
  }

  private get panels() {
    return [this.strengthPanel, this.quenchPanel, this.view.m_transfer as StrengthTransferPanel] as const;
  }

  private get tab(): number {
    return this.view.m_c1.selectedIndex;
  }

  private listenToAll(): void {
    const { scope, strengthPanel, quenchPanel } = this;
    const redPoints = RedPointManager.ins();
    scope.on(MyselfEvent.MONEY_CHANGE, () => {
      if (this.tab === Tab.strengthen) strengthPanel.upGoldTxt();
      else if (this.tab === Tab.quench) quenchPanel.upGoldTxt();
    });
    // Panels that are closed are drawn when they open.
    const whileOpen = (tab: number, run: () => void) => this.tab === tab && run();
    scope.on(StrengthEvent.STRENGTH_INFO_BACK, () =>
      whileOpen(Tab.strengthen, () => strengthPanel.updatePanel()),
    );
    scope.on(StrengthEvent.STRENGTH_UP_LEVEL_BACK, (result) =>
      whileOpen(Tab.strengthen, () => strengthPanel.upResult(result)),
    );
    const showQuench = () => whileOpen(Tab.quench, () => quenchPanel.updatePanel());
    scope.on(StrengthEvent.QUENCHING_INFO_BACK, showQuench);
    scope.on(MyDetailService.UPDATE_ROLE_EQUIP, showQuench);
    scope.on(StrengthEvent.QUENCHING_UP_LEVEL_BACK, (result) =>
      whileOpen(Tab.quench, () => quenchPanel.upResult(result)),
    );
    scope.on(BagEvent.BAG_DATA_UPDATE, () => this.panels[this.tab].updatePanel());
    redPoints.registCaller(RedGroupEnum.Strength, this.showStrengthRed, this);
    redPoints.registCaller(RedGroupEnum.Quench, this.showQuenchRed, this);
  }

  private onTab(): void {
    for (const [i, panel] of this.panels.entries()) if (i !== this.tab) panel.initPanel(false);
    this.panels[this.tab].initPanel(true);
  }

  private showStrengthRed(isRed: boolean): void {
    this.view.m_tab1.m_isred.selectedIndex = isRed ? 1 : 0;
  }

  private showQuenchRed(isRed: boolean): void {
    this.view.m_tab2.m_isred.selectedIndex = isRed ? 1 : 0;
  }
}
