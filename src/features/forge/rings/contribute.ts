import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { EquipSuitModel } from '../../../model/equipment/EquipSuitModel';
import { neighbours } from '../../../model/neighbours';
import { OtherTeJieEquip } from './OtherTeJieEquip';
import { TeJieEquipView } from './TeJieEquipView';

/** Brings the special rings, and the pearls whose suit strengthens their bearer. */
export function contribute(): void {
  const { ins: model } = EquipSuitModel;
  registries.windows.register(GConst.WINDOW_MODULE_TEJIE, TeJieEquipView);
  featurePopups.register('OtherTeJieEquip', () => new OtherTeJieEquip());
  Object.assign(neighbours.forge, {
    getCdById: (slot: number) => model.getCdById(slot),
    getMaxCdTime: () => model.getMaxCdTime(),
    isHoloy: (grade: number) => model.isHoloy(grade),
    getHoloyAdv: (grade: number) => model.getHoloyAdv(grade),
  });
}
