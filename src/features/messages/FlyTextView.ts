import { Clock } from '../../engine';
import { UI_flyText } from '../../gen/Main';

const HEIGHT = 40;
const SHOWN_MS = 6000;
/** Texts that aren't wider than this are placed a little left of the middle. In pixels. */
const WIDEST_SHIFTED = 536;

/** A message in the upper middle of the screen, as wide as its text. */
export class FlyTextView extends UI_flyText {
  /** When the message was created. Like all times here, it is in milliseconds of `Clock`. */
  private readonly currTm = Clock.now;

  /** Whether the message must still be shown. */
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

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_flyText.URL]: FlyTextView;
  }
}
