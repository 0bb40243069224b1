import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { KillDemonBinder, UI_HideTipsView } from '../../../gen/KillDemon';
import { KillDemonModel } from './KillDemonModel';

const TOP = 150;

/** Warns the players that the demon hunt ends soon if nobody summons more demons, and shows the remaining seconds. */
export class HideTipsView extends BaseView<UI_HideTipsView> {
  constructor() {
    super(UI_HideTipsView);
    KillDemonBinder.bindAll();
    this.isEsc = false;
    this.touchable = false;
  }

  override onShown(): void {
    this.scope.on(KillDemonEvent.UPDATE_END_TIME, this.count);
    this.onResize();
    this.count();
  }

  override onResize(): void {
    this.setXY(Math.round((Stage.width - this.width) / 2), TOP);
  }

  /** Starts the countdown, or hides the warning when a player has summoned demons again. */
  private count(): void {
    const { isIdle, endTime } = KillDemonModel.ins();
    if (isIdle) this.scope.countdown(endTime, this.showTime, this.hide);
    else this.hide();
  }

  private showTime(left: number): void {
    this.view.m_txtTips.text = `当前副本长时间未召唤，若<font color='#55FF33'>${left}</font>秒内仍未召唤，将自动退出副本`;
  }
}
