import { GConst } from '../../core/GConst';
import { BaseView } from '../../core/windows/BaseView';
import { UI_BaseTipsAlert } from '../../gen/Common1';

const MARGIN = 20;

/** A bubble of text beside the pointer; a click off it closes it. */
export class BaseTipsAlert extends BaseView<UI_BaseTipsAlert> {
  /** The text's size with its margin. */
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
    m_conTxt.setXY(14, 16);
    // The background goes around the text, with the same room on all sides.
    this.resizeTo(m_conTxt.textWidth + 28, m_conTxt.textHeight + 32);
    this.tipsWidth = m_conTxt.textWidth + MARGIN;
    this.tipsHeight = m_conTxt.textHeight + MARGIN;
  }
}
