import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { MapView } from './MapView';

/** Registers the window of the map. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_MAP, MapView);
}
