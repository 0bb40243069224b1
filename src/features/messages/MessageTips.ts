import { Clock, Stage, Tween } from '../../engine';
import { UI_MessageTip } from '../../gen/Common';

const LEAST_WIDTH = 560;
/** How much wider than a long text the background is, in pixels. */
const MARGINS = 80;

/** A message in the middle of the screen. Old ones are reused. */
export class MessageTips extends UI_MessageTip {
  private static readonly pools: MessageTips[] = [];

  /** When the message appeared, in milliseconds of the clock. */
  currTm = 0;
  /** For how many milliseconds it is shown. */
  showTime = 6000;
  /** 1 while the message waits to move up for a newer one. */
  state = 0;
  /** For how many updates it has waited. */
  stateNum = 0;

  /** Returns an unused message. It will be shown for `milliseconds`. */
  static getPools(milliseconds = 6000): MessageTips | null {
    const tip = MessageTips.pools.pop() ?? (UI_MessageTip.createInstance() as MessageTips | null);
    if (tip) tip.showTime = milliseconds;
    return tip;
  }

  /** Makes a message available again. */
  static recover(tip: MessageTips): void {
    tip.state = 0;
    tip.stateNum = 0;
    tip.currTm = 0;
    tip.alpha = 1;
    tip.text = '';
    tip.setXY(0, 0);
    MessageTips.pools.push(tip);
  }

  /** Whether the time of the message isn't over yet. */
  get isShow(): boolean {
    return Clock.now - this.currTm < this.showTime;
  }

  /** Shows a text in the middle of the stage's width. The time of the message starts. */
  update(text: string): void {
    this.text = text;
    this.width = Math.max(LEAST_WIDTH, this.m_title.textWidth + MARGINS);
    this.currTm = Clock.now;
    this.x = Math.round((Stage.width - this.width) / 2);
  }

  /** Moves the message up or down. */
  setEndY(y: number, milliseconds = 300): void {
    Tween.to<MessageTips>(this, { y }, milliseconds, { wholePixels: true });
  }
}
