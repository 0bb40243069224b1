import { UI_Button1 } from '../../../gen/EquipInsurance';
import { Packages } from '../../../toolkit';
import { EquipInsuranceItem } from './EquipInsuranceItem';

/** Binds our own class to the cells of the insurance window. */
export const EquipInsuranceBindEx = {
  bindAll(): void {
    Packages.bind(UI_Button1.URL, EquipInsuranceItem);
  },
};
