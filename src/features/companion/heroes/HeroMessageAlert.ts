import { Popup } from '../../../core/windows/Popup';
import { UI_HeroMessageAlert } from '../../../gen/Hero';
import { bindHeroWindows } from './HeroBinderEx';

/** A pop-up with a message about companions. */
export class HeroMessageAlert extends Popup<UI_HeroMessageAlert> {
  private message = '';

  constructor() {
    super(UI_HeroMessageAlert);
    bindHeroWindows();
  }

  protected override fill(): void {
    this.view.m_msgTxt.text = this.message;
  }

  /** Sets the text. Call `show` afterwards. An empty text changes nothing. */
  upMessage(text: string): void {
    if (!text) return;
    this.message = text;
    if (this.view && this.isShowing) this.fill();
  }

  override onHide(): void {
    this.message = '';
  }
}
