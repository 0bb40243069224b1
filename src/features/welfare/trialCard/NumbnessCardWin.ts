import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import { ExperienceCardBinder, UI_NumbnessCardAlert } from '../../../gen/ExperienceCard';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { GrowModel } from '../../growth/souls/GrowModel';

/** Id of the activity in which the player buys funds for war souls. */
const FUNDS = 2001;
/** Data that open the window of activities at the tab of the funds. */
const FUNDS_TAB = { tab: 2 };
const LIGHT = 313100;

/** A pop-up about the trial of the paralysis card. It says whether the trial is over, and how to get the card for good. */
export class NumbnessCardWin extends Popup<UI_NumbnessCardAlert> {
  constructor() {
    super(UI_NumbnessCardAlert, { modal: false });
    ExperienceCardBinder.bindAll();
  }

  override InitUI(): void {
    const { m_sureBtn, m_gotoBtn } = this.view;
    m_sureBtn.onClick(this, () => this.openWindow(GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY, FUNDS_TAB));
    m_gotoBtn.onClick(this, () => this.openWindow(GConst.WINDOW_MODULE_GROW));
  }

  protected override fill(): void {
    const isTrialRunning = GrowModel.ins().timeMabi > GConst.MY_LOGIN_INFO.serverTime;
    this.view.m_c2.selectedIndex = isTrialRunning ? 0 : 1;
    this.view.m_c1.selectedIndex = ActivityModel.ins().getActivityOpen(FUNDS) ? 1 : 0;
    UiEffect.at(this.view.m_model).loop(LIGHT);
  }

  /** Opens another window in place of this one. */
  private openWindow(window: number, data?: object): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(window, data);
  }
}
