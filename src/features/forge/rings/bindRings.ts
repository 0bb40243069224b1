import { TeJieEquipBinder, UI_TeJieModel } from '../../../gen/TeJieEquip';
import { Packages } from '../../../toolkit';
import { TeJieEquipItem } from './TeJieEquipItem';

/** Registers the components of the special rings, and the class that stands behind their cells. */
export function bindRings(): void {
  TeJieEquipBinder.bindAll();
  Packages.bind(UI_TeJieModel.URL, TeJieEquipItem);
}
