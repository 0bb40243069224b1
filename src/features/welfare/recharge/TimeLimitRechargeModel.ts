import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { daysAndClockText } from '../../../core/texts/times';

/** How long the offer lasts: half a day, in seconds. */
const DURATION = 43_200;

/** A special offer for players who pay money (recharge) within half a day. */
export class TimeLimitRechargeModel extends BaseClass {
  /** When the offer begins, in Unix seconds. */
  startTime = 0;
  /** When the offer ends, in Unix seconds. */
  endTime = 0;
  /** Whether the player has clicked the icon of the offer. */
  isOpen = false;

  setTime(start: number): void {
    this.startTime = start;
    this.endTime = start + DURATION;
  }

  isRunning(): boolean {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    return this.startTime <= serverTime && serverTime <= this.endTime;
  }

  /** The text below the icon with the time until the offer ends; '' if there is no offer now. */
  getTimeText(): string {
    return this.isRunning() ? daysAndClockText(this.endTime - GConst.MY_LOGIN_INFO.serverTime) : '';
  }
}
