import { Clock } from '../../engine';
import { UI_flyText } from '../../gen/Main';

const HEIGHT = 40;
const SHOWN_MS = 6000;
/** Texts up to this width stand a little left of the middle. */
const WIDEST_SHIFTED = 536;

/** A message in the upper middle of the screen, as wide as its text. */
export class FlyTextView extends UI_flyText {
  /** When the message was created, in milliseconds of the clock. */
  private readonly currTm = Clock.now;

  /** Whether the time of the message isn't over yet. */
  get isShow(): boolean {
    return Clock.now - this.currTm < SHOWN_MS;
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
