import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage, Tween } from '../../../engine';
import { PrivilegeCardBinder, UI_DragonGetAlert } from '../../../gen/PrivilegeCard';

/** Distance in pixels from the function menu to the text when it appears. */
const START_HEIGHT = 50;
/** Distance in pixels from the function menu to the text when it has stopped. */
const END_HEIGHT = 150;
const RISE_MS = 300;
/** The text disappears after this time. */
const SHOWN_MS = 2700;

/** A text that rises from the function menu. It says how many super bursts the player has got (`data`). */
export class DragonGetTips extends BaseView<UI_DragonGetAlert> {
  constructor() {
    super(UI_DragonGetAlert);
    this.isEsc = false;
    this.touchable = false;
    PrivilegeCardBinder.bindAll();
  }

  override onShown(): void {
    const menuTop = Stage.height - GConst.POS_MENU_HEIGHT;
    this.view.m_num.text = `+${this.data}`;
    this.setXY((Stage.width - this.width) / 2, menuTop - START_HEIGHT);
    Tween.to<DragonGetTips>(this, { y: menuTop - END_HEIGHT }, RISE_MS, { wholePixels: true });
    this.scope.onRelease(() => Tween.kill(this));
    this.scope.once(SHOWN_MS, this.hideImmediately);
  }
}
