import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BagRecoverWin } from './BagRecoverWin';

/** Registers the window in which the player recycles equipment. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_EQUIP_RECYCLE, BagRecoverWin);
}
