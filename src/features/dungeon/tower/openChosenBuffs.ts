import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';

/** The last line of a text beside a fight in a tower. Add it to the text, and open the buffs when it is clicked. */
export const CHOSEN_BUFFS = "<br><a href='cc'>查看已获得的增益</a>";

/** Opens the window with the buffs that the player has chosen. */
export const openChosenBuffs = (): void =>
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SELECTED_BUFF);
