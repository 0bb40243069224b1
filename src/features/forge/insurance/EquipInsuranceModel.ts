import { BaseClass } from '../../../core/BaseClass';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';

const byKind = (a: SItem, b: SItem) => a.configId - b.configId;

/** Finds the pieces that the player can insure. */
export class EquipInsuranceModel extends BaseClass {
  /** All of them. Worn pieces come first. */
  getCanInsuranceEquip(): SItem[] {
    return [...this.getNeedInsuranceEquip().sort(byKind), ...this.getNeedInsuranceEquipInBag().sort(byKind)];
  }

  /** Those that the player wears. */
  getNeedInsuranceEquip(): SItem[] {
    return BagModel.ins().getContainerList(BagModel.ID_EQUIP).filter(this.isCanInsurance);
  }

  /** Those in the pack. */
  getNeedInsuranceEquipInBag(): SItem[] {
    return BagModel.ins().getEquipListPack().filter(this.isCanInsurance);
  }

  /** Whether a piece can be insured: it is for a reincarnation level, not bound, and not insured yet. */
  readonly isCanInsurance = ({ getLocalInfo: row, insurance, bind }: SItem): boolean =>
    row?.type === 1 && row.spquiredlevel > 0 && !insurance && !bind;
}
