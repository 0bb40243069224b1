import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { shell } from '../../core/shell';
import { BaseView } from '../../core/windows/BaseView';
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
import { showHead } from '../../ui/exhibits/playerHead';
import { Tabs } from '../../ui/Tabs';
import { AssistBasicPanel } from './AssistBasicPanel';
import { AssistFightPanel } from './AssistFightPanel';
import { AssistPickPanel } from './AssistPickPanel';
import { AssistPickRow } from './AssistPickRow';

/** The window with the player's settings. Here he also logs out. */
export class AssistWindowView extends BaseView<UI_AssistWindowView> {
  /** `tab` is the index of the page to open, from 0. */
  declare data: { tab?: number } | null;
  private tabs!: Tabs;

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
    view.m_btnOut.onClick(this, this.askToLogOut);
    this.tabs = new Tabs(view.m_c1, [
      { page: view.m_panel1 },
      { page: view.m_panel2 },
      { page: view.m_panel3 },
    ]);
    view.onClick(this, (info) => info.stop());
  }

  override onShown(): void {
    // The stored settings haven't arrived yet. The window would overwrite them when it closes.
    if (!SettingModel.ins().hasHangupData) {
      this.hide();
      return;
    }
    const { view } = this;
    const { name, job } = RoleModel.ins().info;
    view.m_name.text = name;
    showHead(view.m_job, { job });
    view.m_serveName.text = `：${GConst.loginParams.zoneName}`;
    // This must come before `tabs.open`: then it runs last, when the open page has saved its settings.
    this.scope.onRelease(() => this.notify(GameEvent.HANG_UP_SETTING_CHANAGE));
    this.tabs.open(this.scope, null, this.data?.tab ?? 0);
  }

  private askToLogOut(): void {
    notices.confirm('确定退出登录？', this, () => shell.restart());
  }
}
