import { TeJieEquipBinder, UI_TeJieModel } from '../../../gen/TeJieEquip';
import { Packages } from '../../../toolkit';
import { TeJieEquipItem } from './TeJieEquipItem';

/** Registers the components of the special rings, and binds our own class to their cells. */
export function bindRings(): void {
  TeJieEquipBinder.bindAll();
  Packages.bind(UI_TeJieModel.URL, TeJieEquipItem);
}
