import { TeJieEquipBinder, UI_TeJieModel } from '../../../gen/TeJieEquip';
import { Packages } from '../../../toolkit';
import { TeJieEquipItem } from './TeJieEquipItem';

/** Makes the components of the special rings known, with their behaviour. */
export function bindRings(): void {
  TeJieEquipBinder.bindAll();
  Packages.bind(UI_TeJieModel.URL, TeJieEquipItem);
}
