import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';

/** A link to the chosen buffs. The texts beside fights in the two towers end with it. */
export const CHOSEN_BUFFS = "<br><a href='cc'>查看已获得的增益</a>";

export const openChosenBuffs = (): void =>
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SELECTED_BUFF);
