import { GConst } from '../../core/GConst';
import { BaseView } from '../../core/windows/BaseView';
import { UI_BaseTipsAlert } from '../../gen/Common1';

/** Distance between the text and the edges of the background, in pixels. */
const TEXT_X = 14;
const TEXT_Y = 16;
/** Added to the width and height of the text, in pixels, so that the text doesn't touch other objects. */
const MARGIN = 20;

/** A text that is shown beside the pointer. A click outside of it closes it. */
export class BaseTipsAlert extends BaseView<UI_BaseTipsAlert> {
  /** Width and height of the text with its margin, in pixels. */
  tipsWidth = 0;
  tipsHeight = 0;
  private message = '';

  constructor() {
    super(UI_BaseTipsAlert);
    this.modal = true;
    this.name = GConst.POPKEY;
  }

  upMsg(text: string): void {
    this.message = text;
    if (this.view) this.showText();
  }

  override InitUI(): void {
    this.showText();
  }

  private showText(): void {
    const { m_conTxt } = this.view;
    m_conTxt.text = this.message;
    m_conTxt.setXY(TEXT_X, TEXT_Y);
    this.resizeTo(m_conTxt.textWidth + 2 * TEXT_X, m_conTxt.textHeight + 2 * TEXT_Y);
    this.tipsWidth = m_conTxt.textWidth + MARGIN;
    this.tipsHeight = m_conTxt.textHeight + MARGIN;
  }
}
