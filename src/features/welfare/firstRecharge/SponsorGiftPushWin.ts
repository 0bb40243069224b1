import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { SponsorgiftBinder, UI_pushWin } from '../../../gen/Sponsorgift';
import { ActivityModel } from '../../../model/day/ActivityModel';

const TIMES = 120;
const SECOND = 1000;

/** Points from below its icon to the gift for the first recharge; it goes by itself. */
export class SponsorGiftPushWin extends BaseView<UI_pushWin> {
  constructor() {
    super(UI_pushWin);
    this.isEsc = false;
    SponsorgiftBinder.bindAll();
  }

  override InitUI(): void {
    this.view.onClick(this, () => {
      this.hideImmediately();
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SUPPORTGIFT);
    });
  }

  override onShown(): void {
    const [turns = 3, lasts = 15] = ConfigData.ins().CommonParams[TIMES]?.Params ?? [];
    this.scope.on(ActivityEvent.CLOSE_PUSH_WIN, this.hideImmediately);
    this.scope.on(ActivityEvent.GET_SHOW_CHONG, () => {
      if (ActivityModel.ins().firstRechargeDone()) this.hideImmediately();
    });
    this.scope.loop(turns * SECOND, this.turn);
    this.scope.once(lasts * SECOND, this.hideImmediately);
    this.view.m_c1.selectedIndex = ActivityModel.ins().cIndex;
  }

  override onHide(): void {
    ActivityModel.ins().cIndex = 0;
  }

  private turn(): void {
    const model = ActivityModel.ins();
    model.cIndex = 1 - model.cIndex;
    this.view.m_c1.selectedIndex = model.cIndex;
  }
}
