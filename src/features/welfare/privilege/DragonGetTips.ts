import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage, Tween } from '../../../engine';
import { PrivilegeCardBinder, UI_DragonGetAlert } from '../../../gen/PrivilegeCard';

const [START, END] = [50, 150];
const RISE_MS = 300;
const SHOWN_MS = 2700;

/** Rises above the menu and tells how many super bursts have come. */
export class DragonGetTips extends BaseView<UI_DragonGetAlert> {
  constructor() {
    super(UI_DragonGetAlert);
    this.isEsc = false;
    this.touchable = false;
    PrivilegeCardBinder.bindAll();
  }

  override onShown(): void {
    const bottom = Stage.height - GConst.POS_MENU_HEIGHT;
    this.view.m_num.text = `+${this.data}`;
    this.setXY((Stage.width - this.width) / 2, bottom - START);
    Tween.to<DragonGetTips>(this, { y: bottom - END }, RISE_MS, { wholePixels: true });
    this.scope.onRelease(() => Tween.kill(this));
    this.scope.once(SHOWN_MS, this.hideImmediately);
  }
}
