import { BaseClass } from '../../../core/BaseClass';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';

const byKind = (a: SItem, b: SItem) => a.configId - b.configId;

/** Finds the pieces that the player can insure. */
export class EquipInsuranceModel extends BaseClass {
  /** All pieces that can be insured. Worn pieces come first. */
  getCanInsuranceEquip(): SItem[] {
    return [...this.getNeedInsuranceEquip().sort(byKind), ...this.getNeedInsuranceEquipInBag().sort(byKind)];
  }

  /** The worn pieces that can be insured. */
  getNeedInsuranceEquip(): SItem[] {
    return BagModel.ins().getContainerList(BagModel.ID_EQUIP).filter(this.isCanInsurance);
  }

  /** The pieces in the pack that can be insured. */
  getNeedInsuranceEquipInBag(): SItem[] {
    return BagModel.ins().getEquipListPack().filter(this.isCanInsurance);
  }

  /** Whether a piece can be insured: it is for a reincarnation level, not bound, and not insured yet. */
  readonly isCanInsurance = ({ getLocalInfo: row, insurance, bind }: SItem): boolean =>
    row?.type === 1 && row.spquiredlevel > 0 && !insurance && !bind;
}
