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
import { gainOf, isStronger, type Strength, surplusOf } from './strength';
import { advanceOf } from './tipAttributes';

const MOUNT_EQUIPMENT = 6;
/** Pieces that have a measure of their own: whether one beats what is worn in its place. */
const OWN_MEASURES: Record<number, (item: SItem) => boolean> = {
  [MOUNT_EQUIPMENT]: (item) => MountModel.ins().toMountEquip(item),
  [ItemConst.SUBTYPE_1_8]: (item) => YaoShuangEquipModel.ins().toYaoShuangEquip(item),
};
const measureOf = (row: ItemCfgRow) =>
  row.type === ItemConst.BIG_TYPE_1 ? OWN_MEASURES[row.subtype] : undefined;

/** Grade first, then the level that a piece asks for. */
const rankOf = (item: SItem) => 1000 * advanceOf(item) + (item.getLocalInfo?.requiredlevel ?? 0);

/** Whether one piece of equipment beats others. */
export class EquipComparison extends BaseClass {
  /** The piece beats the weaker of those worn in its place. */
  isBetterForEquip(item: SItem, container: number, _withLevel = true): boolean {
    const row = item.getLocalInfo;
    if (!row) return false;
    const beatsWorn = measureOf(row);
    return beatsWorn?.(item) ?? isStronger(row, GConst.MYJOB, this.surplus(container, row));
  }

  /**
   * What is worn in the place of a piece is the same, or better all in all, also if that gives no attack; other things
   * have none.
   */
  isOutdone(item: SItem): boolean {
    const row = item.getLocalInfo;
    if (row?.type !== ItemConst.BIG_TYPE_1 || this.isBetterForEquip(item, BagModel.ID_EQUIP)) return false;
    const worn = BagModel.ins().getContainerList(BagModel.ID_EQUIP);
    if (measureOf(row) || worn.some(({ configId }) => configId === item.configId)) return true;
    return gainOf(GConst.MYJOB, this.surplus(BagModel.ID_EQUIP, row)) < 0;
  }

  private surplus(container: number, row: ItemCfgRow) {
    return (column: Strength) => this.getCompareValue(container, row, 0, column);
  }

  /** How much more of a property a piece has than what is worn; −1 as direction turns it round. */
  getCompareValue(
    container: number,
    row: ItemCfgRow,
    _level: number,
    column: Strength,
    _withLevel = true,
    direction = 1,
  ): number {
    if (row.type === 0 || container === -1) return 0;
    const isWorn = container === BagModel.ID_EQUIP;
    if (isWorn && row.allowableclass !== 0 && row.allowableclass !== GConst.MYJOB) return 0;
    const worn = isWorn ? BagModel.ins().getContainerList(container) : [];
    const rows = worn.flatMap(({ getLocalInfo: one }) =>
      one?.inventorytype === row.inventorytype ? [one] : [],
    );
    return direction * surplusOf(row, rows, column);
  }

  /** Strengthening adds nothing to it. */
  getPropertyValue(row: ItemCfgRow, _level: number, column: Strength, _withLevel = false): number {
    return columnOf(row, column);
  }

  /** The piece is the best that the player has for its place, or will be once it can be worn. */
  isTheMaxHight(item: SItem): boolean {
    const row = item.getLocalInfo;
    if (!row) return false;
    const bag = BagModel.ins();
    const worn = bag.getItemInfoByInventorytype(BagModel.ID_EQUIP, row.inventorytype);
    const [advance, wornAdvance] = [advanceOf(item), worn ? advanceOf(worn) : -1];
    const wornLevel = worn?.getLocalInfo?.requiredlevel ?? -1;
    if (advance < wornAdvance || (advance === wornAdvance && row.requiredlevel <= wornLevel)) return false;
    const { level, zslevel } = RoleModel.ins().info;
    const isWearable = (one: ItemCfgRow) =>
      one.spquiredlevel < zslevel || (one.spquiredlevel === zslevel && one.requiredlevel <= level);
    if (!isWearable(row)) return true;
    return !bag.getContainerList(BagModel.ID_PACK).some((other) => {
      const one = other.getLocalInfo;
      if (other.id === item.id || one?.type !== 1 || one.inventorytype !== row.inventorytype) return false;
      return isWearable(one) && rankOf(other) > rankOf(item);
    });
  }

  /** Sorts by the power of what was melted into pieces, the strongest first; those without any come last. */
  isBetterForABMergeEquip(a: SItem, b: SItem): number {
    return mergePower(b) - mergePower(a);
  }

  /** Sorts by the own job's attack, the strongest first. */
  isBetterForABEquip(a: SItem, b: SItem): number {
    const attack = ATTACKS[GConst.MYJOB];
    const [rowA, rowB] = [a.getLocalInfo, b.getLocalInfo];
    return attack && rowA && rowB ? this.getCompareABValue(rowB, 0, rowA, 0, attack) : 1;
  }

  getCompareABValue(
    a: ItemCfgRow,
    _levelA: number,
    b: ItemCfgRow,
    _levelB: number,
    column: Strength,
  ): number {
    return columnOf(a, column) - columnOf(b, column);
  }
}

const NOT_MELTED = -1;

/** What the entries [attribute, level, amount] of a piece are worth. */
function mergePower({ mergeData }: SItem): number {
  if (isBlank(mergeData)) return NOT_MELTED;
  return listOf(mergeData).reduce<number>((sum, entry) => {
    const [attribute, , amount] = Array.isArray(entry) ? entry : [];
    const { value = 0, isPer2 = 0 } = ConfigData.ins().PlayerBattleNum[Number(attribute)] ?? {};
    return sum + (Number(amount) || 0) * value * (isPer2 === 1 ? 0.0001 : 1);
  }, 0);
}
