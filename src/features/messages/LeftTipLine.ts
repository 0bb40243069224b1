import { Clock } from '../../engine';
import { RichText } from '../../toolkit';
import { styleAsOutlinedLine } from './styleAsOutlinedLine';

/** A message in the lower left corner. `GameMessage` uses the same objects again for new messages. */
export class LeftTipLine extends RichText {
  /** When the message appeared. Like all times here, it is in milliseconds of `Clock`. */
  currTm = 0;
  /** How long the message is shown, in milliseconds. */
  showTime = 6000;

  constructor() {
    super();
    styleAsOutlinedLine(this);
  }

  /** Whether the message must still be shown. */
  get isShow(): boolean {
    return Clock.now - this.currTm < this.showTime;
  }

  setStrTm(text: string, milliseconds = 6000): void {
    this.text = text;
    this.showTime = milliseconds;
    this.currTm = Clock.now;
  }
}
