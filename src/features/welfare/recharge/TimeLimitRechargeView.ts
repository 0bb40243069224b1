import { operationEvents } from '../../../core/events/operationEvents';
import { splitTime, twoDigits } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { TimeLimitRechargeBinder, UI_TimeLimitRechargeView } from '../../../gen/TimeLimitRecharge';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { RollingNumber } from './RollingNumber';
import { TimeLimitRechargeModel } from './TimeLimitRechargeModel';

/** The window of a special offer for players who pay money within half a day. It shows the time that is left. */
export class TimeLimitRechargeView extends BaseView<UI_TimeLimitRechargeView> {
  /** The three numbers of the countdown: hours, minutes and seconds. */
  private numbers: readonly RollingNumber[] = [];

  constructor() {
    super(UI_TimeLimitRechargeView);
    TimeLimitRechargeBinder.bindAll();
  }

  override InitUI(): void {
    const { m_listH, m_listM, m_listS, m_btnRecharge } = this.view;
    this.numbers = [m_listH, m_listM, m_listS].map((list) => new RollingNumber(list));
    m_btnRecharge.onClick(this, () => PlatHelper.ins().openRecharge());
    this.center(true);
  }

  override onShown(): void {
    // The server may start a new offer while the window is open. Then show the new countdown.
    this.scope.on(operationEvents.UPDATE_ACTIVITY_ICON, this.startCountdown);
    this.startCountdown();
  }

  override onHide(): void {
    for (const number of this.numbers) number.clear();
  }

  private startCountdown(): void {
    this.scope.countdown(TimeLimitRechargeModel.ins().endTime, this.showTime, this.hide);
  }

  private readonly showTime = (secondsLeft: number): void => {
    const { hours, minutes, seconds } = splitTime(secondsLeft);
    const texts = [`${hours}`, twoDigits(minutes), twoDigits(seconds)];
    for (const [i, number] of this.numbers.entries()) number.show(texts[i]);
  };
}
