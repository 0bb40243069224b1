import { Clock } from '../../engine';
import { UI_flyText } from '../../gen/Main';

const HEIGHT = 40;
const SHOW_MS = 6000;
/** Wider texts stand in the middle, others a little left of it. */
const WIDEST_SHIFTED = 536;

/** A notice in the middle of the screen, as wide as its text; it rises when it first shows. */
export class FlyTextView extends UI_flyText {
  private readonly currTm = Clock.now;

  get isShow(): boolean {
    return Clock.now - this.currTm < SHOW_MS;
  }

  setText(text: string): void {
    const { m_flyText } = this;
    m_flyText.autoSize = 'both';
    m_flyText.singleLine = true;
    m_flyText.text = text;
    const { textWidth } = m_flyText;
    this.resizeTo(textWidth, HEIGHT);
    this.x = -textWidth / (textWidth <= WIDEST_SHIFTED ? 1.8 : 2);
  }
}
