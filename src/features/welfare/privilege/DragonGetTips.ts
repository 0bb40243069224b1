import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage, Tween } from '../../../engine';
import { PrivilegeCardBinder, UI_DragonGetAlert } from '../../../gen/PrivilegeCard';

/** Height in pixels above the function menu at which the text appears. */
const START_HEIGHT = 50;
/** Height in pixels above the function menu at which the text stops. */
const END_HEIGHT = 150;
const RISE_MS = 300;
/** The text disappears after this time, in milliseconds. */
const SHOWN_MS = 2700;

/**
 * A text that moves up from the function menu. It says how many super bursts (drops of especially valuable items) the
 * player has just got. `data` is their number.
 */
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
