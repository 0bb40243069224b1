import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { firstBy } from '../../core/lookups';
import { attributesOf, columnOf, rangeOf } from '../item/attributes';
import { BagModel } from '../item/BagModel';
import { type Cost, firstMissing } from '../item/cost';
import { EquipTexts } from '../item/EquipTexts';
import { isFurnaceOpen } from './isFurnaceOpen';

interface EquipEnchantRow {
  /** Slot that the piece is worn in. */
  equipment: number;
  star: number;
  /** What the next level takes; without a thing it takes nothing. */
  item: number;
  num: number;
  consume: number;
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    EquipEnchantInfo: Table<EquipEnchantRow>;
  }
}

const [NAME, VALUE] = ['#fff222', '#d6ccb4'];
const [BETTER, WORSE] = ['#2eb420', '#d20f00'];
/** The job that an attack belongs to; none for other attributes. */
const jobOf = (column: string) => rangeOf(column)?.job || undefined;

/** What the levels that a single piece carries add to it. */
export class EquipEnchantModel extends BaseClass {
  getEnchatDataByIdAndLv(slot: number, star: number): EquipEnchantRow | undefined {
    return firstBy(ConfigData.ins().EquipEnchantInfo, { equipment: slot, star });
  }

  /** Tells it, and how far the attack differs from that of the worn piece. */
  getStrenTipStr(slot: number, star: number, container: number, job: number): string {
    const row = this.getEnchatDataByIdAndLv(slot, star);
    if (!row) return '';
    const worn =
      container === BagModel.ID_EQUIP
        ? undefined
        : BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, slot);
    const other = worn && this.getEnchatDataByIdAndLv(slot, worn.sLevel);
    return attributesOf(row, { ownJob: job === 0 })
      .filter(({ row: { name2 } }) => name2 !== 'maxCutAttack')
      .filter(({ row: { name2 } }) => job === 0 || (jobOf(name2) ?? job) === job)
      .map(({ row: { name2, isPer2 }, name, value, high }) => {
        const mark = other && jobOf(name2) ? this.compare(columnOf(row, name2), columnOf(other, name2)) : '';
        return EquipTexts.ins().getDanAttStr(value, high, name, NAME, VALUE, isPer2 === 1, mark);
      })
      .join('');
  }

  /** A worn piece can go on to its next level. */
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

  private compare(own: number, worn: number): string {
    if (own === worn) return '';
    const isBetter = own > worn;
    const arrow = EquipTexts.ins().getJianImg(isBetter);
    return `<font color='${isBetter ? BETTER : WORSE}'>${arrow}${Math.abs(own - worn)}</font>`;
  }
}

const costsOf = ({ item, num, consume }: EquipEnchantRow): Cost[] => [
  [item, num],
  [ItemConst.JIN_BI, consume],
];
