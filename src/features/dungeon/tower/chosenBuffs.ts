import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';

/** The last line of a stage's text: a click on it shows the buffs that the player has chosen on his way. */
export const CHOSEN_BUFFS = "<br><a href='cc'>查看已获得的增益</a>";

export const showChosenBuffs = (): void =>
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SELECTED_BUFF);
