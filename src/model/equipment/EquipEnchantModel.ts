import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { firstBy } from '../../core/lookups';
import { type Attribute, attributesOf, columnOf, rangeOf } from '../item/attributes';
import { BagModel } from '../item/BagModel';
import { type Cost, firstMissing } from '../item/cost';
import { EquipTexts } from '../item/EquipTexts';
import { isFurnaceOpen } from './isFurnaceOpen';

/** A level of an enchanted piece, with the attributes that it adds. */
interface EquipEnchantRow {
  /** The slot that the piece is worn in. */
  equipment: number;
  /** The enchanting level. */
  star: number;
  /** The material for the next level; 0 if this is the last one. */
  item: number;
  /** The number of materials for the next level. */
  num: number;
  /** The gold for the next level. */
  consume: number;
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    EquipEnchantInfo: Table<EquipEnchantRow>;
  }
}

const NAME_COLOR = '#fff222';
const VALUE_COLOR = '#d6ccb4';
const BETTER_COLOR = '#2eb420';
const WORSE_COLOR = '#d20f00';
/** The job that an attack belongs to; `undefined` for other attributes. */
const jobOf = (column: string) => rangeOf(column)?.job || undefined;

/** The rules of enchanting. The player pays to raise the level of a piece, and each level adds attributes. */
export class EquipEnchantModel extends BaseClass {
  getEnchatDataByIdAndLv(slot: number, star: number): EquipEnchantRow | undefined {
    return firstBy(ConfigData.ins().EquipEnchantInfo, { equipment: slot, star });
  }

  /**
   * Writes the attributes that an enchanting level adds to a piece. If the piece isn't worn, arrows show how much
   * better or worse its attack is than that of the worn piece. `job` is the job that the piece is made for; 0 for every
   * job.
   */
  getStrenTipStr(slot: number, star: number, container: number, job: number): string {
    const row = this.getEnchatDataByIdAndLv(slot, star);
    if (!row) return '';
    const wornRow = container === BagModel.ID_EQUIP ? undefined : this.wornLevel(slot);
    const isForJob = ({ row: { name2 } }: Attribute) => job === 0 || (jobOf(name2) ?? job) === job;
    return attributesOf(row, { ownJob: job === 0 })
      .filter((attribute) => attribute.row.name2 !== 'maxCutAttack' && isForJob(attribute))
      .map(({ row: { name2, isPer2 }, name, value, high }) => {
        const isAttack = jobOf(name2) !== undefined;
        const mark =
          wornRow && isAttack ? differenceText(columnOf(row, name2) - columnOf(wornRow, name2)) : '';
        const isPercent = isPer2 === 1;
        return EquipTexts.ins().getDanAttStr(value, high, name, NAME_COLOR, VALUE_COLOR, isPercent, mark);
      })
      .join('');
  }

  /** Whether the player can raise a worn piece to its next level. */
  isHasFMRedTip(): boolean {
    if (!isFurnaceOpen(1, 0)) return false;
    return BagModel.ins()
      .getContainerList(BagModel.ID_EQUIP)
      .some(({ configId, partIndex = 0, sLevel }) => {
        if (!BagModel.ins().isEquipCanStren(configId)) return false;
        const row = this.getEnchatDataByIdAndLv(partIndex, sLevel);
        return row !== undefined && row.item > 0 && firstMissing(costsOf(row)) === undefined;
      });
  }

  /** The table row for the enchanting level of the piece that is worn in a slot. */
  private wornLevel(slot: number): EquipEnchantRow | undefined {
    const worn = BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);
    return worn && this.getEnchatDataByIdAndLv(slot, worn.sLevel);
  }
}

/** Writes a difference with an arrow that points up or down; empty if there is no difference. */
function differenceText(difference: number): string {
  if (difference === 0) return '';
  const isBetter = difference > 0;
  const arrow = EquipTexts.ins().getJianImg(isBetter);
  return `<font color='${isBetter ? BETTER_COLOR : WORSE_COLOR}'>${arrow}${Math.abs(difference)}</font>`;
}

const costsOf = ({ item, num, consume }: EquipEnchantRow): Cost[] => [
  [item, num],
  [ItemConst.JIN_BI, consume],
];
