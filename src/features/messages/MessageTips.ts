import { Clock, Stage, Tween } from '../../engine';
import { UI_MessageTip } from '../../gen/Common';

const LEAST_WIDTH = 560;
/** If a text is long, the background is wider than the text by this number of pixels. */
const MARGINS = 80;

/** A message in the middle of the screen. Objects that are no longer needed are used again for new messages. */
export class MessageTips extends UI_MessageTip {
  private static readonly pools: MessageTips[] = [];

  /** When the message appeared. Like all times here, it is in milliseconds of `Clock`. */
  currTm = 0;
  /** How long the message is shown, in milliseconds. */
  showTime = 6000;
  /** 1 if the message must move up soon to make room for a newer one, otherwise 0. */
  state = 0;
  /** How many updates have passed while the message was waiting to move up. */
  stateNum = 0;

  /** Returns a message object that isn't in use. `milliseconds` is how long the message will be shown. */
  static getPools(milliseconds = 6000): MessageTips | null {
    const tip = MessageTips.pools.pop() ?? UI_MessageTip.createInstance();
    if (tip) tip.showTime = milliseconds;
    return tip;
  }

  /** Marks a message object as unused, so that `getPools` can return it again. */
  static recover(tip: MessageTips): void {
    tip.state = 0;
    tip.stateNum = 0;
    tip.currTm = 0;
    tip.alpha = 1;
    tip.text = '';
    tip.setXY(0, 0);
    MessageTips.pools.push(tip);
  }

  /** Whether the message must still be shown. */
  get isShow(): boolean {
    return Clock.now - this.currTm < this.showTime;
  }

  /** Sets the text, centres the message on the screen, and starts its time. */
  update(text: string): void {
    this.text = text;
    this.width = Math.max(LEAST_WIDTH, this.m_title.textWidth + MARGINS);
    this.currTm = Clock.now;
    this.x = Math.round((Stage.width - this.width) / 2);
  }

  /** Moves the message smoothly to another height. */
  setEndY(y: number, milliseconds = 300): void {
    Tween.to<MessageTips>(this, { y }, milliseconds, { wholePixels: true });
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_MessageTip.URL]: MessageTips;
  }
}
