import { BaseClass } from '../../../core/BaseClass';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';

const byKind = (a: SItem, b: SItem) => a.configId - b.configId;

/** Knows what can be insured. */
export class EquipInsuranceModel extends BaseClass {
  /** Worn pieces first. */
  getCanInsuranceEquip(): SItem[] {
    return [...this.getNeedInsuranceEquip().sort(byKind), ...this.getNeedInsuranceEquipInBag().sort(byKind)];
  }

  getNeedInsuranceEquip(): SItem[] {
    return BagModel.ins().getContainerList(BagModel.ID_EQUIP).filter(this.isCanInsurance);
  }

  getNeedInsuranceEquipInBag(): SItem[] {
    return BagModel.ins().getEquipListPack().filter(this.isCanInsurance);
  }

  readonly isCanInsurance = ({ getLocalInfo: row, insurance, bind }: SItem): boolean =>
    row?.type === 1 && row.spquiredlevel > 0 && !insurance && !bind;
}
