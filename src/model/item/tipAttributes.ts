import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { ForgeModel } from '../equipment/ForgeModel';
import { getMeargeData } from '../equipment/mergeData';
import { type Attribute, attAry, columnOf, nameOf, type PlayerBattleNumRow, rangeOf } from './attributes';
import { isBlank, isMountKind, type SItem } from './SItem';
import { isGodSlot } from './strength';

/** God equipment rises to the next grade after this many stars. */
const STARS = 20;

/** The grade (`order`) and star of god equipment, from the level that its item carries. */
export function godStep(level: number): { order: number; star: number } {
  const order = Math.ceil(level / STARS);
  return { order, star: level - STARS * (order - 1) };
}

/**
 * The grade of an item. For god equipment it is the grade that the player has reached, not the one in the item table.
 */
export function gradeOf(item: SItem): number {
  const { inventorytype = 0, type, advance = 0 } = item.getLocalInfo ?? {};
  return type === 1 && isGodSlot(inventorytype) ? (ForgeModel.ins().stageOf(item.configId) ?? 1) : advance;
}

/** How much a piece of god equipment gains in one attribute by its level and its skill. */
function godBonus(item: SItem, column: string): number {
  const { order, star } = godStep(item.sLevel);
  const rows = ForgeModel.ins().getConfigByEquipId(item.configId);
  const level = rows.find((row) => row.order === order && row.star === star);
  const skill = item.equipSkillId > 0 ? ConfigData.ins().GodEquipLevel[item.configId] : undefined;
  return columnOf(level, column) + columnOf(skill, column);
}

/** The attributes that a piece gets from the item that is fused into it. */
function fusedAttributes({ mergeData, getLocalInfo: row }: SItem): object {
  const isMount = row?.type === 1 && isMountKind(row);
  return isBlank(mergeData) || isMount ? {} : (getMeargeData(mergeData) ?? {});
}

/** Whether tips of a piece list an attribute. Attacks are listed only for the job that the piece is made for. */
function isListed({ name2: column, AttributeShow }: PlayerBattleNumRow, job: number): boolean {
  if (!AttributeShow || column === 'maxCutAttack') return false;
  const range = rangeOf(column);
  // The lower end of a range is shown together with the higher one.
  if (!range) return !attAry.includes(column);
  return range.job === 0 || range.job === job;
}

/**
 * The attributes that the tip of a piece lists: its own, those of its fusion, and those that god equipment gains by its
 * level. `isWanted` chooses among them. For an item that isn't equipment, the list is empty unless `allowsOther` is
 * true.
 */
export function tipAttributes(
  item: SItem,
  allowsOther: boolean,
  isWanted: (column: string, isSpecial: boolean) => boolean,
): Attribute[] {
  if (!item.configId) return [];
  const row = item.getLocalInfo;
  if (!row) {
    Logger.log('物品数据有误，getEquipAttTipStr,Id:', item.configId);
    return [];
  }
  if (row.type !== 1 && !allowsOther) return [];
  const fused = fusedAttributes(item);
  const job = row.allowableclass || GConst.MYJOB;
  const found: Attribute[] = [];
  for (const attribute of Object.values(ConfigData.ins().PlayerBattleNum)) {
    const { name2: column, special } = attribute;
    if (!isListed(attribute, job) || !isWanted(column, Boolean(special))) continue;
    const gain = columnOf(fused, column);
    const value = columnOf(row, column) + gain;
    const name = value === 0 ? undefined : nameOf(attribute);
    if (name === undefined) continue;
    const range = rangeOf(column);
    if (range) {
      const low = columnOf(row, range.min) + (gain === 0 ? 0 : columnOf(fused, range.min));
      found.push({ row: attribute, name, value: low, high: value });
    } else {
      const bonus = isGodSlot(row.inventorytype) ? godBonus(item, column) : 0;
      found.push({ row: attribute, name, value: value + bonus, high: 0 });
    }
  }
  return found;
}
