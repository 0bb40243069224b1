import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import { ExperienceCardBinder, UI_NumbnessCardAlert } from '../../../gen/ExperienceCard';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { GrowModel } from '../../growth/souls/GrowModel';

/** The funds of war souls: the activity, and the type of its tab. */
const FUNDS = 2001;
const FUNDS_TAB = { tab: 2 };
const LIGHT = 313100;

/** Tells whether the trial of the paralysis card still runs, and how to keep that power. */
export class NumbnessCardWin extends Popup<UI_NumbnessCardAlert> {
  constructor() {
    super(UI_NumbnessCardAlert, { modal: false });
    ExperienceCardBinder.bindAll();
  }

  override InitUI(): void {
    const leadsTo = (window: number, data?: object) => () => {
      this.hideImmediately();
      ViewOpenManager.ins().openWindow(window, data);
    };
    this.view.m_sureBtn.onClick(this, leadsTo(GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY, FUNDS_TAB));
    this.view.m_gotoBtn.onClick(this, leadsTo(GConst.WINDOW_MODULE_GROW));
  }

  protected override fill(): void {
    const isRunning = GrowModel.ins().timeMabi > GConst.MY_LOGIN_INFO.serverTime;
    this.view.m_c2.selectedIndex = isRunning ? 0 : 1;
    this.view.m_c1.selectedIndex = ActivityModel.ins().getActivityOpen(FUNDS) ? 1 : 0;
    UiEffect.at(this.view.m_model).loop(LIGHT);
  }
}
