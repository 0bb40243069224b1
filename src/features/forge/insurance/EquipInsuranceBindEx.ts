import { UI_Button1 } from '../../../gen/EquipInsurance';
import { Packages } from '../../../toolkit';
import { EquipInsuranceItem } from './EquipInsuranceItem';

/** Registers the class that stands behind the cells of the window. */
export const EquipInsuranceBindEx = {
  bindAll(): void {
    Packages.bind(UI_Button1.URL, EquipInsuranceItem);
  },
};
