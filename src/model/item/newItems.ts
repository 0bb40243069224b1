import { ItemConst } from '../../core/constants/ItemConst';
import { notices } from '../../core/notices';
import type { ItemCfgRow } from '../../core/ResUrl';
import { RongHunModel } from '../equipment/RongHunModel';
import { RoleModel } from '../role/RoleModel';
import { BagModel } from './BagModel';
import { EquipComparison } from './EquipComparison';
import type { SItem } from './SItem';

/** A new item that is never offered. */
const QUIET_ITEM = 80001;
/** Experience pills, for those below a level that the pill's own level tells. */
const PILL = 21;
const mayTakePill = (required: number, level: number): boolean => {
  if (level > 199 || required >= 200) return false;
  return required !== 1 || level <= 99;
};

function isUsable({ type, subtype, requiredlevel, spquiredlevel, itemlevel }: ItemCfgRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  if (spquiredlevel !== 0) return zslevel >= spquiredlevel;
  if (subtype === PILL && !mayTakePill(requiredlevel, level)) return false;
  return level >= requiredlevel || (type === ItemConst.BIG_TYPE_1 && subtype === 0 && level >= itemlevel);
}

/** Offers what has just come, when it helps the player and he may use it. */
export function offerNewItem(item: SItem): void {
  const { getLocalInfo: row, configId } = item;
  if (!row || !isUsable(row) || configId === QUIET_ITEM) return;
  if (row.type === 3 && row.subtype === 7) return;
  if (BagModel.ins().isSkillBook(configId) || RongHunModel.ins().isCanWearEquip(configId))
    notices.newItem(item);
}

/** Offers every piece in the pack that beats what is worn. */
export function checkHasNewEquip(): void {
  const { job, level, zslevel } = RoleModel.ins().info;
  for (const item of BagModel.ins().getContainerList(BagModel.ID_PACK)) {
    const { getLocalInfo: row } = item;
    if (row?.type !== ItemConst.BIG_TYPE_1 || ![0, job].includes(row.allowableclass)) continue;
    if (row.requiredlevel > level || row.spquiredlevel > zslevel) continue;
    if (!RongHunModel.ins().isCanWearEquip(item.configId)) continue;
    if (EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP)) notices.newItem(item);
  }
}
