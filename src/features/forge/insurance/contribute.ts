import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { EquipInsuranceService } from './EquipInsuranceService';
import { EquipInsuranceView } from './EquipInsuranceView';

/** Registers the window in which the player insures equipment. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_EQUIP_INSURANCE, EquipInsuranceView);
  registries.services.add('insurance', () => EquipInsuranceService.ins());
}
