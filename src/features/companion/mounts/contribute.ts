import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { MountService } from './MountService';
import { MountView } from './MountView';

/** Registers the window and the service of mounts. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_MOUNT, MountView);
  registries.services.add('mounts', () => MountService.ins());
}
