import { BaseView } from '../../core/windows/BaseView';
import { FcmBinder, UI_View } from '../../gen/Fcm';
import { PlatHelper } from '../../model/platform/PlatHelper';

/** The window about the protection of minors. It leads to the platform's page about it. */
export class FcmView extends BaseView<UI_View> {
  constructor() {
    super(UI_View);
    this.modal = true;
    FcmBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_btnGo.onClick(this, this.openPage);
    this.center(true);
  }

  private openPage(): void {
    PlatHelper.ins().openFcm();
    this.hide();
  }
}
