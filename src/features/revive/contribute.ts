import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { ReviveView } from './ReviveView';

/** Brings the window for those who lose a fight. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_REVIVEVIEW, ReviveView);
}
