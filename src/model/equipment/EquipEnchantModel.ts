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
/** An attribute that the texts about enchanting leave out. */
const HIDDEN_ATTRIBUTE = 'maxCutAttack';

/** The rules of enchanting. The player pays to raise the level of a piece, and each level adds attributes. */
export class EquipEnchantModel extends BaseClass {
  getEnchatDataByIdAndLv(slot: number, star: number): EquipEnchantRow | undefined {
    return firstBy(ConfigData.ins().EquipEnchantInfo, { equipment: slot, star });
  }

  /**
   * Writes a line for each attribute that an enchanting level adds to a piece. `container` is the id of the container
   * with the piece, and `job` the job that the piece is made for; 0 for every job.
   */
  getStrenTipStr(slot: number, star: number, container: number, job: number): string {
    const row = this.getEnchatDataByIdAndLv(slot, star);
    if (!row) return '';
    // A piece that isn't worn is compared with the worn one.
    const wornRow = container === BagModel.ID_EQUIP ? undefined : this.wornLevel(slot);
    const lines = attributesFor(job, row).map((attribute) => {
      const mark = wornRow ? compareAttack(attribute.row.name2, row, wornRow) : '';
      return attributeLine(attribute, mark);
    });
    return lines.join('');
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

/** The job that attacks with an attribute; 0 for an attribute that isn't an attack. */
const attackerOf = (column: string): number => rangeOf(column)?.job ?? 0;

/** The attributes of an enchanting level that matter to a job. For job 0, these are the ones of the player's own job. */
function attributesFor(job: number, row: EquipEnchantRow): Attribute[] {
  const isForEveryJob = job === 0;
  return attributesOf(row, { ownJob: isForEveryJob }).filter(({ row: { name2 } }) => {
    if (name2 === HIDDEN_ATTRIBUTE) return false;
    const attacker = attackerOf(name2);
    return isForEveryJob || attacker === 0 || attacker === job;
  });
}

/** Writes how much more or less a level adds to an attack than the level of the worn piece; '' for other attributes. */
function compareAttack(column: string, row: EquipEnchantRow, wornRow: EquipEnchantRow): string {
  const isAttack = attackerOf(column) !== 0;
  return isAttack ? differenceText(columnOf(row, column) - columnOf(wornRow, column)) : '';
}

/** Writes the name and the value of an attribute, followed by `mark`. */
function attributeLine({ row: { isPer2 }, name, value, high }: Attribute, mark: string): string {
  const isPercent = isPer2 === 1;
  return EquipTexts.ins().getDanAttStr(value, high, name, NAME_COLOR, VALUE_COLOR, isPercent, mark);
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
