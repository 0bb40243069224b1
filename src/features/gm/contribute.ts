import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { GMView } from './GMView';

/** Registers the window with the commands for game masters. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_GM, GMView);
}
