import { BaseView } from '../../core/BaseView';
import { GameEvent } from '../../core/events/GameEvent';
import { GameGlobal } from '../../core/GameGlobal';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import {
  AssistWindowBinder,
  UI_AssistWindowView,
  UI_BasicView,
  UI_Component2,
  UI_FightView,
  UI_PickView,
} from '../../gen/AssistWindow';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { Packages } from '../../toolkit';
import { showHead } from '../../ui/playerHead';
import { AssistBasicPanel } from './AssistBasicPanel';
import { AssistFightPanel } from './AssistFightPanel';
import { AssistPickPanel } from './AssistPickPanel';
import { AssistPickRow } from './AssistPickRow';
import type { AssistPage } from './controls';

/** The player's settings on three pages, and the way out of the game. */
export class AssistWindowView extends BaseView<UI_AssistWindowView> {
  private page: AssistPage | null = null;

  constructor() {
    super(UI_AssistWindowView);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
    AssistWindowBinder.bindAll();
    Packages.bind(UI_BasicView.URL, AssistBasicPanel);
    Packages.bind(UI_FightView.URL, AssistFightPanel);
    Packages.bind(UI_PickView.URL, AssistPickPanel);
    Packages.bind(UI_Component2.URL, AssistPickRow);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_btnOut.onClick(this, this.askOut);
    view.m_c1.listen('change', this, this.showPage);
    view.onClick(this, (info) => info.stop());
  }

  override onShown(): void {
    // What the player chose before isn't known yet, and must not be replaced.
    if (!SettingModel.ins.hasHangupData) {
      this.hide();
      return;
    }
    const { view } = this;
    const { name, job } = RoleModel.ins().info;
    view.m_name.text = name;
    showHead(view.m_job, { job });
    view.m_serveName.text = `：${GConst.loginParams.zoneName}`;
    view.m_c1.setSilently((this.data as { tab?: number } | null)?.tab ?? 0);
    this.showPage();
  }

  protected override onHide(): void {
    this.page?.onHide();
    this.page = null;
    this.notify(GameEvent.HANG_UP_SETTING_CHANAGE);
  }

  private showPage(): void {
    const { m_c1, m_panel1, m_panel2, m_panel3 } = this.view;
    const pages: AssistPage[] = [
      m_panel1 as AssistFightPanel,
      m_panel2 as AssistPickPanel,
      m_panel3 as AssistBasicPanel,
    ];
    this.page?.onHide();
    this.page = pages[m_c1.selectedIndex];
    this.page.onShown();
  }

  private askOut(): void {
    notices.confirm('确定退出登录？', this, () => GameGlobal.ins.refresh());
  }
}
