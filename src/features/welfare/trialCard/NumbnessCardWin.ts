import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import { ExperienceCardBinder, UI_NumbnessCardAlert } from '../../../gen/ExperienceCard';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { GrowModel } from '../../growth/souls/GrowModel';

/** Id of the activity in which the player can buy the card for good. */
const FUNDS = 2001;
/** Opens the window of activities on the right tab. */
const FUNDS_TAB = { tab: 2 };
const LIGHT = 313100;

/**
 * A pop-up about the paralysis card (it can stop enemies for a moment), which new players try for some time. It says
 * whether that time is over, and how to get the card for good.
 */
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

  /** Closes this pop-up and opens another window. */
  private openWindow(window: number, data?: object): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(window, data);
  }
}
