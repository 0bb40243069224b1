import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BagRecoverWin } from './BagRecoverWin';

/** Brings the window in which equipment is recycled. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_EQUIP_RECYCLE, BagRecoverWin);
}
