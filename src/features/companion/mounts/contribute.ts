import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { MountService } from './MountService';
import { MountView } from './MountView';

/** Brings mounts and their window. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_MOUNT, MountView);
  registries.services.add('mounts', () => MountService.ins());
}
