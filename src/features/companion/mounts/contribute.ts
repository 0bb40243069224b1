import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { MountModel } from '../../../model/companion/MountModel';
import { neighbours } from '../../../model/neighbours';
import { MountService } from './MountService';
import { MountView } from './MountView';

/** Brings mounts and their window. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_MOUNT, MountView);
  registries.services.add(40, 'mounts', () => MountService.ins());
  const model = () => MountModel.ins;
  Object.assign(neighbours.companion, {
    toMountEquip: (item) => model().toMountEquip(item),
    conMountEquip: (item) => model().conMountEquip(item),
    getMountTip: (entries) => model().getMountTip(entries),
    getMountBasePinFen: (itemId) => model().getMountBasePinFen(itemId),
    getMountCfg: (itemId) => model().getMountCfg(itemId),
  } satisfies Partial<typeof neighbours.companion>);
}
