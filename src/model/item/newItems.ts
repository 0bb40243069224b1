import { ItemConst } from '../../core/constants/ItemConst';
import { notices } from '../../core/notices';
import type { ItemCfgRow } from '../../core/ResUrl';
import { RongHunModel } from '../equipment/RongHunModel';
import { RoleModel } from '../role/RoleModel';
import { BagModel } from './BagModel';
import { EquipComparison } from './EquipComparison';
import type { SItem } from './SItem';

/** Id of an item that is never offered to the player. */
const NEVER_OFFERED = 80001;
/** The `subtype` of experience pills. */
const PILL = 21;

/** Whether a player of a level can take an experience pill. Each pill has a highest level, too. */
function canTakePill(requiredLevel: number, level: number): boolean {
  if (level > 199 || requiredLevel >= 200) return false;
  const isBeginnersPill = requiredLevel === 1;
  return !isBeginnersPill || level <= 99;
}

function isUsable({ type, subtype, requiredlevel, spquiredlevel, itemlevel }: ItemCfgRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  if (spquiredlevel !== 0) return zslevel >= spquiredlevel;
  if (subtype === PILL && !canTakePill(requiredlevel, level)) return false;
  const isOrdinaryEquipment = type === ItemConst.BIG_TYPE_1 && subtype === 0;
  return level >= requiredlevel || (isOrdinaryEquipment && level >= itemlevel);
}

/** Opens a pop-up that offers a new item, if it is a skill book or equipment and the player can use it. */
export function offerNewItem(item: SItem): void {
  const { getLocalInfo: row, configId } = item;
  if (!row || !isUsable(row) || configId === NEVER_OFFERED) return;
  if (row.type === 3 && row.subtype === 7) return;
  if (BagModel.ins().isSkillBook(configId) || RongHunModel.ins().isCanWearEquip(configId))
    notices.newItem(item);
}

/** Opens a pop-up for every piece in the pack that is better than the worn one. */
export function checkHasNewEquip(): void {
  for (const item of BagModel.ins().getContainerList(BagModel.ID_PACK)) {
    if (canWear(item) && EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP))
      notices.newItem(item);
  }
}

function canWear({ getLocalInfo: row, configId }: SItem): boolean {
  const { job, level, zslevel } = RoleModel.ins().info;
  if (row?.type !== ItemConst.BIG_TYPE_1 || ![0, job].includes(row.allowableclass)) return false;
  if (row.requiredlevel > level || row.spquiredlevel > zslevel) return false;
  return RongHunModel.ins().isCanWearEquip(configId);
}
