import { BaseView } from '../../../core/BaseView';
import { GConst } from '../../../core/GConst';
import { UI_HeroMessageAlert } from '../../../gen/Hero';
import { bindHeroWindows } from './HeroBinderEx';

/** Tells the player something about companions. */
export class HeroMessageAlert extends BaseView<UI_HeroMessageAlert> {
  private message = '';

  constructor() {
    super(UI_HeroMessageAlert);
    this.name = GConst.POPKEY;
    this.modal = true;
    bindHeroWindows();
  }

  override InitUI(): void {
    this.center(true);
    this.view.m_msgTxt.text = this.message;
  }

  upMessage(text: string): void {
    if (!text) return;
    this.message = text;
    if (this.view) this.view.m_msgTxt.text = text;
  }

  override onHide(): void {
    this.message = '';
  }
}
