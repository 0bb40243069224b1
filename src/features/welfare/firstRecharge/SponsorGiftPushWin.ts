import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { SponsorgiftBinder, UI_pushWin } from '../../../gen/Sponsorgift';
import { ActivityModel } from '../../../model/day/ActivityModel';

/** Row of `CommonParams` with two numbers of seconds: how long each picture is shown, and when the pop-up closes. */
const TIMES = 120;
const SECOND_MS = 1000;

/**
 * A pop-up that advertises the gifts for the first payment (recharge). It shows two pictures in turn and closes by
 * itself. A click opens the window with the gifts.
 */
export class SponsorGiftPushWin extends BaseView<UI_pushWin> {
  constructor() {
    super(UI_pushWin);
    this.isEsc = false;
    SponsorgiftBinder.bindAll();
  }

  override InitUI(): void {
    this.view.onClick(this, this.openGifts);
  }

  override onShown(): void {
    const [pictureSeconds = 3, openSeconds = 15] = ConfigData.ins().CommonParams[TIMES]?.Params ?? [];
    this.scope.on(ActivityEvent.CLOSE_PUSH_WIN, this.hideImmediately);
    this.scope.on(ActivityEvent.GET_SHOW_CHONG, this.hideAfterRecharge);
    this.scope.loop(pictureSeconds * SECOND_MS, this.showNextPicture);
    this.scope.once(openSeconds * SECOND_MS, this.hideImmediately);
    this.view.m_c1.selectedIndex = ActivityModel.ins().cIndex;
  }

  override onHide(): void {
    ActivityModel.ins().cIndex = 0;
  }

  private openGifts(): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SUPPORTGIFT);
  }

  private hideAfterRecharge(): void {
    if (ActivityModel.ins().firstRechargeDone()) this.hideImmediately();
  }

  private showNextPicture(): void {
    const model = ActivityModel.ins();
    model.cIndex = 1 - model.cIndex;
    this.view.m_c1.selectedIndex = model.cIndex;
  }
}
