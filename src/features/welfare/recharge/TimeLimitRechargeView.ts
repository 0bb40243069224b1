import { operationEvents } from '../../../core/events/operationEvents';
import { splitTime, twoDigits } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import {
  TimeLimitRechargeBinder,
  type UI_Component1,
  UI_TimeLimitRechargeView,
} from '../../../gen/TimeLimitRecharge';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import type { List } from '../../../toolkit';
import { TimeLimitRechargeModel } from './TimeLimitRechargeModel';

/** Digits that roll on to the next ones. */
class RollingNumber {
  /** What rolls away, and what comes. */
  private shown: string[] = [];

  constructor(private readonly list: List) {
    list.itemRenderer = (i, cell) => {
      (cell as UI_Component1).m_time.text = this.shown[i];
    };
  }

  show(text: string): void {
    if (text === this.shown.at(-1)) return;
    this.shown = [...this.shown.slice(-1), text];
    this.list.numItems = this.shown.length;
    this.list.scrollTo(0);
    this.list.scrollTo(this.shown.length - 1, { animated: true });
  }

  clear(): void {
    this.shown = [];
    this.list.numItems = 0;
  }
}

/** Tells how long the offer still lasts. */
export class TimeLimitRechargeView extends BaseView<UI_TimeLimitRechargeView> {
  /** Hours, minutes and seconds. */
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
    // The offer may begin anew meanwhile.
    this.scope.on(operationEvents.UPDATE_ACTIVITY_ICON, this.count);
    this.count();
  }

  override onHide(): void {
    for (const digits of this.numbers) digits.clear();
  }

  private count(): void {
    this.scope.countdown(TimeLimitRechargeModel.ins().endTime, this.showTime, this.hide);
  }

  private readonly showTime = (left: number): void => {
    const { hours, minutes, seconds } = splitTime(left);
    const texts = [`${hours}`, twoDigits(minutes), twoDigits(seconds)];
    for (const [i, digits] of this.numbers.entries()) digits.show(texts[i]);
  };
}
