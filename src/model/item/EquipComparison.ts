import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { RoleModel } from '../role/RoleModel';
import { ATTACKS, columnOf } from './attributes';
import { BagModel } from './BagModel';
import { isBlank, listOf, type SItem } from './SItem';
import { advanceOf, isGodSlot } from './tipAttributes';

/** Columns of the item table that tell how good a piece is. */
export type Strength =
  | 'maxAttack'
  | 'maxMagicAttack'
  | 'maxTao'
  | 'maxDefence'
  | 'critHurt'
  | 'minAttack'
  | 'minDefence'
  | 'crit'
  | 'hp'
  | 'monsterDamageAdd'
  | 'monsterParalysis'
  | 'monsterSubRecovery'
  | 'attackSpeed';
type Weights = readonly (readonly [Strength, number])[];

const WARRIOR = 1;

const BODY: Weights = [
  ['maxDefence', 2],
  ['critHurt', 1],
  ['minAttack', 1],
  ['minDefence', 1],
  ['crit', 1],
  ['hp', 0.2],
];
/** Counts for god equipment only. */
const HUNT: Weights = [
  ['monsterDamageAdd', 1],
  ['monsterParalysis', 1],
  ['monsterSubRecovery', 1],
  ['attackSpeed', 1],
];

/** Grade first, then the level that a piece asks for. */
const rankOf = (item: SItem) => 1000 * advanceOf(item) + (item.getLocalInfo?.requiredlevel ?? 0);

/** Whether one piece of equipment beats others. */
export class EquipComparison extends BaseClass {
  /** The piece beats the weaker of those worn in its place. */
  isBetterForEquip(item: SItem, container: number, _withLevel = true): boolean {
    const row = item.getLocalInfo;
    if (!row) return false;
    const job = GConst.MYJOB;
    const gain = (...weights: Weights) => this.gain(container, row, weights);
    const strike: Weights = job === WARRIOR ? [['maxAttack', 2]] : [];
    if (isGodSlot(row.inventorytype)) return gain(...strike, ...BODY, ...HUNT) > 0;
    if (job === WARRIOR) return gain(...strike, ...BODY) > 0;
    const attack = ATTACKS[job];
    return attack !== undefined && gain([attack, 2]) > 0;
  }

  /** What is worn in the place of a piece is better all in all, also if that gives no attack; other things have none. */
  isOutdone(item: SItem): boolean {
    const row = item.getLocalInfo;
    if (row?.type !== ItemConst.BIG_TYPE_1 || this.isBetterForEquip(item, BagModel.ID_EQUIP)) return false;
    return this.gain(BagModel.ID_EQUIP, row, [[ATTACKS[GConst.MYJOB], 2], ...BODY, ...HUNT]) < 0;
  }

  /** How much more a piece is worth than what is worn. */
  private gain(container: number, row: ItemCfgRow, weights: Weights): number {
    return weights.reduce(
      (sum, [column, weight]) => sum + weight * this.getCompareValue(container, row, 0, column),
      0,
    );
  }

  /** How much more of a property a piece has than what is worn; −1 as direction turns it round. */
  getCompareValue(
    container: number,
    row: ItemCfgRow,
    level: number,
    column: Strength,
    _withLevel = true,
    direction = 1,
  ): number {
    if (row.type === 0 || container === -1) return 0;
    const value = this.getPropertyValue(row, level, column);
    let worn = 0;
    if (container === BagModel.ID_EQUIP) {
      if (row.allowableclass !== 0 && row.allowableclass !== GConst.MYJOB) return 0;
      const values = BagModel.ins()
        .getContainerList(BagModel.ID_EQUIP)
        .map((item) => item.getLocalInfo)
        .filter((one) => one?.inventorytype === row.inventorytype)
        .map((one) => (one ? this.getPropertyValue(one, 0, column) : 0))
        .filter((one) => one > 0);
      worn = values.length > 0 ? Math.min(...values) : 0;
    }
    return direction === 1 ? value - worn : worn - value;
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
