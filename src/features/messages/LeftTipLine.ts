import { Clock } from '../../engine';
import { RichText } from '../../toolkit';
import { outlined } from './outlined';

/** A line at the lower left; lines are used again. */
export class LeftTipLine extends RichText {
  /** When it was shown. */
  currTm = 0;
  showTime = 6000;

  constructor() {
    super();
    outlined(this);
  }

  get isShow(): boolean {
    return Clock.now - this.currTm < this.showTime;
  }

  setStrTm(text: string, milliseconds = 6000): void {
    this.text = text;
    this.showTime = milliseconds;
    this.currTm = Clock.now;
  }
}
