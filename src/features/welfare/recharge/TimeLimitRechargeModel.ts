import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { daysAndClockText } from '../../../core/texts/times';

/** Seconds that the offer lasts: half a day. */
const DURATION = 43_200;

/** An offer for players who recharge within half a day. */
export class TimeLimitRechargeModel extends BaseClass {
  /** When the offer begins, in seconds of the server's clock. */
  startTime = 0;
  /** When the offer ends, in seconds of the server's clock. */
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

  /** The countdown below the icon; '' if there is no offer now. */
  getTimeText(): string {
    return this.isRunning() ? daysAndClockText(this.endTime - GConst.MY_LOGIN_INFO.serverTime) : '';
  }
}
