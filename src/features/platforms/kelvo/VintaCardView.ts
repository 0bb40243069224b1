import { BaseView } from '../../../core/windows/BaseView';
import { UI_VintaCardView, VintacardBinder } from '../../../gen/Vintacard';
import { sendCode } from './panels';

/** A window in which the player types the code of a game card. */
export class VintaCardView extends BaseView<UI_VintaCardView> {
  constructor() {
    super(UI_VintaCardView);
    VintacardBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_sendbtn.onClick(this, () => sendCode(this.view.m_cardtxt));
    this.center(true);
  }
}
