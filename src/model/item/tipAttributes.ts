import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { ForgeModel } from '../equipment/ForgeModel';
import { getMeargeData } from '../equipment/mergeData';
import { type Attribute, attAry, columnOf, nameOf, rangeOf } from './attributes';
import { isBlank, isMountKind, type SItem } from './SItem';
import { isGodSlot } from './strength';

/** Levels of god equipment within a stage. */
const STARS = 20;

/** The stage and star that a level of god equipment stands for. */
export function godStep(level: number): { order: number; star: number } {
  const order = Math.ceil(level / STARS);
  return { order, star: level - STARS * (order - 1) };
}

/** The stage of an item; that of god equipment is the player's own, whatever the table says. */
export function advanceOf(item: SItem): number {
  const { inventorytype = 0, type, advance = 0 } = item.getLocalInfo ?? {};
  return type === 1 && isGodSlot(inventorytype) ? (ForgeModel.ins().stageOf(item.configId) ?? 1) : advance;
}

/** What the levels of a piece of god equipment add to one of its columns. */
function godBonus(item: SItem, column: string): number {
  const { order, star } = godStep(item.sLevel);
  const rows = ForgeModel.ins().getConfigByEquipId(item.configId);
  const level = rows.find((row) => row.order === order && row.star === star);
  const skill = item.equipSkillId > 0 ? ConfigData.ins().GodEquipLevel[item.configId] : undefined;
  return columnOf(level, column) + columnOf(skill, column);
}

/**
 * What tips list about a piece: its own attributes, what was melted into it, and what its god levels add. An
 * attack shows to the job that it is for.
 */
export function tipAttributes(
  item: SItem,
  allowsOther: boolean,
  isWanted: (column: string, isSpecial: boolean) => boolean,
): Attribute[] {
  if (!item.configId) return [];
  const { getLocalInfo: row } = item;
  if (!row) {
    Logger.log('物品数据有误，getEquipAttTipStr,Id:', item.configId);
    return [];
  }
  if (row.type !== 1 && !allowsOther) return [];
  const isMount = row.type === 1 && isMountKind(row);
  const isFused = !isBlank(item.mergeData) && !isMount;
  const fused = isFused ? (getMeargeData(item.mergeData) ?? {}) : {};
  const job = row.allowableclass || GConst.MYJOB;
  const found: Attribute[] = [];
  for (const attribute of Object.values(ConfigData.ins().PlayerBattleNum)) {
    const { name2: column, AttributeShow, special } = attribute;
    if (!AttributeShow || !isWanted(column, Boolean(special))) continue;
    const range = rangeOf(column);
    if (attAry.includes(column) && (!range || column === 'maxCutAttack')) continue;
    if (range && range.job !== 0 && range.job !== job) continue;
    const gain = columnOf(fused, column);
    const value = columnOf(row, column) + gain;
    const name = value === 0 ? undefined : nameOf(attribute);
    if (name === undefined) continue;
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
