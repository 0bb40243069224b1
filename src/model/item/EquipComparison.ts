import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { MountModel } from '../companion/MountModel';
import { YaoShuangEquipModel } from '../equipment/YaoShuangEquipModel';
import { RoleModel } from '../role/RoleModel';
import { ATTACKS, columnOf } from './attributes';
import { BagModel } from './BagModel';
import { isBlank, listOf, type SItem } from './SItem';
import { type Advantage, advantageOver, isStronger, type StrengthColumn, totalAdvantage } from './strength';
import { gradeOf } from './tipAttributes';

const MOUNT_EQUIPMENT = 6;
/**
 * Functions that tell whether an item is better than the worn one, for the subtypes that aren't compared by attributes.
 */
const SPECIAL_COMPARISONS: Record<number, (item: SItem) => boolean> = {
  [MOUNT_EQUIPMENT]: (item) => MountModel.ins().toMountEquip(item),
  [ItemConst.SUBTYPE_1_8]: (item) => YaoShuangEquipModel.ins().toYaoShuangEquip(item),
};
const specialComparisonFor = (row: ItemCfgRow) =>
  row.type === ItemConst.BIG_TYPE_1 ? SPECIAL_COMPARISONS[row.subtype] : undefined;

/** Ranks an item by its grade. Among items of one grade, a higher required level ranks higher. */
const rankOf = (item: SItem) => 1000 * gradeOf(item) + (item.getLocalInfo?.requiredlevel ?? 0);

/** Whether the player's level and reincarnation level allow him to wear a piece. */
function isWearable({ spquiredlevel, requiredlevel }: ItemCfgRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return spquiredlevel < zslevel || (spquiredlevel === zslevel && requiredlevel <= level);
}

/** Compares pieces of equipment, with the worn ones or with each other. */
export class EquipComparison extends BaseClass {
  /** Whether a piece is better than the worn one. If several are worn in its slot, the weakest of them counts. */
  isBetterForEquip(item: SItem, container: number): boolean {
    const row = item.getLocalInfo;
    if (!row) return false;
    const isBetter = specialComparisonFor(row);
    if (isBetter) return isBetter(item);
    return isStronger(row, GConst.MYJOB, this.advantageIn(container, row));
  }

  /**
   * Whether the player can do without a piece, because he wears the same one or one that is better in total. False for
   * items that aren't equipment.
   */
  isOutdone(item: SItem): boolean {
    const row = item.getLocalInfo;
    if (row?.type !== ItemConst.BIG_TYPE_1 || this.isBetterForEquip(item, BagModel.ID_EQUIP)) return false;
    if (specialComparisonFor(row)) return true;
    const worn = BagModel.ins().getContainerList(BagModel.ID_EQUIP);
    if (worn.some(({ configId }) => configId === item.configId)) return true;
    return totalAdvantage(GConst.MYJOB, this.advantageIn(BagModel.ID_EQUIP, row)) < 0;
  }

  /**
   * How much more of an attribute a piece has than the worn one; below 0 if it has less. A `direction` of −1 reverses
   * the sign. If `container` isn't the worn equipment, the result is simply the piece's own value.
   */
  getCompareValue(container: number, row: ItemCfgRow, column: StrengthColumn, direction = 1): number {
    if (row.type === 0 || container === -1) return 0;
    const isWorn = container === BagModel.ID_EQUIP;
    const isForOtherJob = row.allowableclass !== 0 && row.allowableclass !== GConst.MYJOB;
    if (isWorn && isForOtherJob) return 0;
    const worn = isWorn ? wornRowsIn(row.inventorytype) : [];
    return direction * advantageOver(worn, row, column);
  }

  getPropertyValue(row: ItemCfgRow, column: StrengthColumn): number {
    return columnOf(row, column);
  }

  /**
   * Whether a piece is better than the worn one, and no other piece for its slot in the pack is better. A piece that
   * the player can't wear yet is compared only with the worn one.
   */
  isTheMaxHight(item: SItem): boolean {
    const row = item.getLocalInfo;
    if (!row || !isAboveWorn(item, row)) return false;
    if (!isWearable(row)) return true;
    const isBetterOne = (other: SItem) => {
      const otherRow = other.getLocalInfo;
      if (other.id === item.id || otherRow?.type !== ItemConst.BIG_TYPE_1) return false;
      const isForSameSlot = otherRow.inventorytype === row.inventorytype;
      return isForSameSlot && isWearable(otherRow) && rankOf(other) > rankOf(item);
    };
    return !BagModel.ins().getContainerList(BagModel.ID_PACK).some(isBetterOne);
  }

  /**
   * Compares two pieces for sorting. The piece with the stronger fusion (attributes from an item that is fused into it)
   * comes first, and pieces without a fusion come last.
   */
  isBetterForABMergeEquip(a: SItem, b: SItem): number {
    return fusionPower(b) - fusionPower(a);
  }

  /** Compares two pieces for sorting: the one with more attack for the player's job comes first. */
  isBetterForABEquip(a: SItem, b: SItem): number {
    const attack = ATTACKS[GConst.MYJOB];
    const rowA = a.getLocalInfo;
    const rowB = b.getLocalInfo;
    return attack && rowA && rowB ? this.getCompareABValue(rowB, rowA, attack) : 1;
  }

  getCompareABValue(a: ItemCfgRow, b: ItemCfgRow, column: StrengthColumn): number {
    return columnOf(a, column) - columnOf(b, column);
  }

  private advantageIn(container: number, row: ItemCfgRow): Advantage {
    return (column) => this.getCompareValue(container, row, column);
  }
}

function wornRowsIn(slot: number): ItemCfgRow[] {
  return BagModel.ins()
    .getContainerList(BagModel.ID_EQUIP)
    .map(({ getLocalInfo }) => getLocalInfo)
    .filter((row) => row !== undefined)
    .filter((row) => row.inventorytype === slot);
}

/** Whether a piece has a higher grade than the worn one, or the same grade and a higher required level. */
function isAboveWorn(item: SItem, row: ItemCfgRow): boolean {
  const worn = BagModel.ins().getItemInfoByInventorytype(BagModel.ID_EQUIP, row.inventorytype);
  const grade = gradeOf(item);
  const wornGrade = worn ? gradeOf(worn) : -1;
  if (grade !== wornGrade) return grade > wornGrade;
  return row.requiredlevel > (worn?.getLocalInfo?.requiredlevel ?? -1);
}

/** Result of `fusionPower` for a piece without a fusion. It is lower than the power of every fusion. */
const NO_FUSION = -1;
/** The factor for attributes that are stored in hundredths of a percent. */
const PERCENT_FACTOR = 0.0001;

/** Adds up what the attributes of a piece's fusion are worth. Returns `NO_FUSION` for a piece without one. */
function fusionPower({ mergeData }: SItem): number {
  if (isBlank(mergeData)) return NO_FUSION;
  let power = 0;
  for (const [attribute, , amount = 0] of listOf(mergeData)) {
    const { value = 0, isPer2 = 0 } = ConfigData.ins().PlayerBattleNum[attribute] ?? {};
    power += amount * value * (isPer2 === 1 ? PERCENT_FACTOR : 1);
  }
  return power;
}
