import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import type { ItemCfgRow } from '../../core/ResUrl';
import { Lang } from '../../core/texts/Lang';
import { featurePopups } from '../../core/windows/featurePopups';
import { EquipSuitModel } from '../equipment/EquipSuitModel';
import { getMeargeData } from '../equipment/mergeData';
import { RongHunModel } from '../equipment/RongHunModel';
import { YaoShuangEquipModel } from '../equipment/YaoShuangEquipModel';
import { RoleModel } from '../role/RoleModel';
import { itemHooks } from './itemHooks';
import { isMountKind, type SItem } from './SItem';

/** Equipment for the pages that turns open. */
const TURN_KINDS: readonly number[] = [
  ItemConst.SUBTYPE_1_0,
  ItemConst.SUBTYPE_1_9,
  ItemConst.SUBTYPE_1_10,
  ItemConst.SUBTYPE_1_11,
];
/** Pieces whose icon flies to their slot, and the window that shows it. */
const SHOWN_IN: Record<number, number> = {
  [ItemConst.SUBTYPE_1_8]: GConst.WINDOW_MODULE_YAOSHUANG_EQUIP,
  [ItemConst.SUBTYPE_1_15]: GConst.WINDOW_MODULE_YAOSHUANG_EQUIP,
  [ItemConst.SUBTYPE_1_12]: GConst.WINDOW_MODULE_TEJIE,
  [ItemConst.SUBTYPE_1_13]: GConst.WINDOW_MODULE_TEJIE,
  [ItemConst.SUBTYPE_1_7]: GConst.WINDOW_MODULE_BAG,
};
const FLYING: readonly number[] = [ItemConst.SUBTYPE_1_7, ItemConst.SUBTYPE_1_12, ItemConst.SUBTYPE_1_13];
/** The turn dialog's page for something that can't be worn yet. */
const WEAR = 2;

/** Why nothing of a kind can be worn that has melted into its soul. */
export const MELTED = '同类装备已经融魂，无法再穿戴';

const refuse = (key: string, ...values: unknown[]): false => {
  notices.tip(Lang.get(key, ...values));
  return false;
};

/** Branded pieces raise the level of their set. */
const countBranded = ({ subtype }: ItemCfgRow): void => {
  if (subtype === ItemConst.SUBTYPE_1_8) YaoShuangEquipModel.ins().getYaoshuangSuitMax();
};

/** What was melted into a piece, as the table has it. */
export const fusedInto = (item: SItem): ItemCfgRow | undefined =>
  ConfigData.ins().ItemCfg[getMeargeData(item.mergeData)?.entry ?? 0];

/** Whether the player may wear a piece; says so when not. */
export function mayWear(row: ItemCfgRow): boolean {
  const { job, level, zslevel } = RoleModel.ins().info;
  const { subtype, allowableclass, spquiredlevel, itemlevel, requiredlevel, inventorytype } = row;
  if (RongHunModel.ins().isRongByIdx(subtype)) {
    notices.tip(MELTED);
    return false;
  }
  if (isMountKind(row)) {
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_MOUNT, 0, -1, true);
    if (!isOpen) return false;
  }
  if (allowableclass !== 0 && allowableclass !== job) return refuse('equip_tips_1');
  if (spquiredlevel > zslevel) {
    if (TURN_KINDS.includes(subtype))
      featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(row.entry, WEAR, -1));
    return refuse('equip_tips_3', spquiredlevel);
  }
  const needed = subtype === ItemConst.SUBTYPE_1_0 ? itemlevel : requiredlevel;
  if (needed > level) return refuse('equip_tips_2', needed);
  const wait = subtype === ItemConst.SUBTYPE_1_12 ? EquipSuitModel.ins().getCdById(inventorytype) : 0;
  if (wait > 0) {
    notices.tip(`该装备${(wait / 1000).toFixed(1)}秒后才可穿戴`);
    return false;
  }
  countBranded(row);
  if (FLYING.includes(subtype)) itemHooks.wearing.run(inventorytype);
  return true;
}

/** Shows the player where a piece went that he has just put on. */
export function showWorn(row: ItemCfgRow): void {
  const window = SHOWN_IN[row.subtype];
  if (window !== undefined) itemHooks.worn.run(row, window);
  countBranded(row);
}

/** Ordinary equipment, which the character window lists. */
export const isListedByTurn = ({ subtype }: ItemCfgRow): boolean => TURN_KINDS.includes(subtype);
