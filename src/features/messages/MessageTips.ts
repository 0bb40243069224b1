import { Clock, Stage, Tween } from '../../engine';
import { UI_MessageTip } from '../../gen/Common';

/** The width of a tip, and what a longer text needs beside it. */
const [WIDTH, MARGINS] = [560, 80];

/** A tip in the middle of the screen; tips are used again. */
export class MessageTips extends UI_MessageTip {
  private static readonly pools: MessageTips[] = [];

  /** When it was shown. */
  currTm = 0;
  showTime = 6000;
  /** A newer tip pushes this one up. */
  state = 0;
  /** Ticks since it was pushed. */
  stateNum = 0;

  static getPools(milliseconds = 6000): MessageTips | null {
    const tip = MessageTips.pools.pop() ?? (UI_MessageTip.createInstance() as MessageTips | null);
    if (tip) tip.showTime = milliseconds;
    return tip;
  }

  static recover(tip: MessageTips): void {
    tip.state = tip.stateNum = tip.currTm = 0;
    tip.alpha = 1;
    tip.text = '';
    tip.setXY(0, 0);
    MessageTips.pools.push(tip);
  }

  get isShow(): boolean {
    return Clock.now - this.currTm < this.showTime;
  }

  /** Takes a text, with room for all of it, and stands in the middle of the stage's width. */
  update(text: string): void {
    this.text = text;
    this.width = Math.max(WIDTH, this.m_title.textWidth + MARGINS);
    this.currTm = Clock.now;
    this.x = Math.round((Stage.width - this.width) / 2);
  }

  setEndY(y: number, milliseconds = 300): void {
    Tween.to<MessageTips>(this, { y }, milliseconds, { wholePixels: true });
  }
}
