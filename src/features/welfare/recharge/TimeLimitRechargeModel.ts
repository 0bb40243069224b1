import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { daysAndClockText } from '../../../core/texts/times';

const LASTS = 43_200;

/** An offer that lasts for half a day. */
export class TimeLimitRechargeModel extends BaseClass {
  startTime = 0;
  endTime = 0;
  /** The player has looked at it. */
  isOpen = false;

  setTime(start: number): void {
    this.startTime = start;
    this.endTime = start + LASTS;
  }

  isHeld(): boolean {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    return this.startTime <= serverTime && serverTime <= this.endTime;
  }

  getTimeText(): string {
    return this.isHeld() ? daysAndClockText(this.endTime - GConst.MY_LOGIN_INFO.serverTime) : '';
  }
}
