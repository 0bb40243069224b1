import { Clock } from '../../engine';
import { RichText } from '../../toolkit';
import { styleAsOutlinedLine } from './styleAsOutlinedLine';

/** A message in the lower left corner. `GameMessage` reuses old lines. */
export class LeftTipLine extends RichText {
  /** When the message appeared, in milliseconds of the clock. */
  currTm = 0;
  /** For how many milliseconds it is shown. */
  showTime = 6000;

  constructor() {
    super();
    styleAsOutlinedLine(this);
  }

  /** Whether the time of the message isn't over yet. */
  get isShow(): boolean {
    return Clock.now - this.currTm < this.showTime;
  }

  setStrTm(text: string, milliseconds = 6000): void {
    this.text = text;
    this.showTime = milliseconds;
    this.currTm = Clock.now;
  }
}
