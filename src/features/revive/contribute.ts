import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { ReviveView } from './ReviveView';

/** Registers the window that opens when the player has died. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_REVIVEVIEW, ReviveView);
}
