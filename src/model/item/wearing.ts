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

/** Subtypes of the equipment that the character window shows, one page for each reincarnation level. */
const PAGED_SUBTYPES: readonly number[] = [
  ItemConst.SUBTYPE_1_0,
  ItemConst.SUBTYPE_1_9,
  ItemConst.SUBTYPE_1_10,
  ItemConst.SUBTYPE_1_11,
];
/** Subtypes whose icon flies to the slot after the player has put on a piece, with the window that has the slot. */
const WINDOW_OF_SUBTYPE: Record<number, number> = {
  [ItemConst.SUBTYPE_1_8]: GConst.WINDOW_MODULE_YAOSHUANG_EQUIP,
  [ItemConst.SUBTYPE_1_15]: GConst.WINDOW_MODULE_YAOSHUANG_EQUIP,
  [ItemConst.SUBTYPE_1_12]: GConst.WINDOW_MODULE_TEJIE,
  [ItemConst.SUBTYPE_1_13]: GConst.WINDOW_MODULE_TEJIE,
  [ItemConst.SUBTYPE_1_7]: GConst.WINDOW_MODULE_BAG,
};
/** Subtypes for which the flight of the icon is prepared as soon as the player asks to wear a piece. */
const FLYING_SUBTYPES: readonly number[] = [
  ItemConst.SUBTYPE_1_7,
  ItemConst.SUBTYPE_1_12,
  ItemConst.SUBTYPE_1_13,
];
/** The page of `TurnNoAlert` that says that a piece needs a higher reincarnation level. */
const WEARING_PAGE = 2;

/**
 * The notice for a piece that can't be worn any more, because the player has fused all pieces of this kind into a soul:
 * he gave them up for lasting attributes.
 */
export const SOUL_FUSED = '同类装备已经融魂，无法再穿戴';

/** Shows a text of the table `Lang` as a notice, and returns false. */
function refuse(key: string, ...values: unknown[]): false {
  notices.tip(Lang.get(key, ...values));
  return false;
}

/** Updates the highest grade of the branded suit if the piece belongs to it. */
function updateBrandedSuit({ subtype }: ItemCfgRow): void {
  if (subtype === ItemConst.SUBTYPE_1_8) YaoShuangEquipModel.ins().getYaoshuangSuitMax();
}

/** The table row of the item that is fused into a piece; `undefined` if there is none. */
export const fusedInto = (item: SItem): ItemCfgRow | undefined =>
  ConfigData.ins().ItemCfg[getMeargeData(item.mergeData)?.entry ?? 0];

/**
 * Checks whether the player can wear a piece. If he can't, a notice tells him why. If he can, the branded suit is
 * updated and the flight of the icon is prepared, so call this only before the piece is really put on.
 */
export function prepareWearing(row: ItemCfgRow): boolean {
  const { subtype, inventorytype } = row;
  if (RongHunModel.ins().isRongByIdx(subtype)) {
    notices.tip(SOUL_FUSED);
    return false;
  }
  if (isMountKind(row)) {
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_MOUNT, 0, -1, true);
    if (!isOpen) return false;
  }
  if (!meetsRequirements(row)) return false;
  const wait = subtype === ItemConst.SUBTYPE_1_12 ? EquipSuitModel.ins().getCdById(inventorytype) : 0;
  if (wait > 0) {
    notices.tip(`该装备${(wait / 1000).toFixed(1)}秒后才可穿戴`);
    return false;
  }
  updateBrandedSuit(row);
  if (FLYING_SUBTYPES.includes(subtype)) itemHooks.wearing.run(inventorytype);
  return true;
}

/** Checks the player's job, reincarnation level and level. A notice names what is missing. */
function meetsRequirements(row: ItemCfgRow): boolean {
  const { job, level, zslevel } = RoleModel.ins().info;
  const { entry, subtype, allowableclass, spquiredlevel, itemlevel, requiredlevel } = row;
  if (allowableclass !== 0 && allowableclass !== job) return refuse('equip_tips_1');
  if (spquiredlevel > zslevel) {
    if (isPaged(row)) featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(entry, WEARING_PAGE, -1));
    return refuse('equip_tips_3', spquiredlevel);
  }
  const neededLevel = subtype === ItemConst.SUBTYPE_1_0 ? itemlevel : requiredlevel;
  return neededLevel > level ? refuse('equip_tips_2', neededLevel) : true;
}

/** Id of the window that opens when the player has put on a piece, and shows its slot; undefined if none opens. */
export const windowWithSlot = ({ subtype }: ItemCfgRow): number | undefined => WINDOW_OF_SUBTYPE[subtype];

/** Shows the player the slot of a piece that he has just put on. */
export function showWorn(row: ItemCfgRow): void {
  const window = windowWithSlot(row);
  if (window !== undefined) itemHooks.worn.run(row, window);
  updateBrandedSuit(row);
}

/** Whether a piece belongs to a page of the character window. */
export const isPaged = ({ subtype }: ItemCfgRow): boolean => PAGED_SUBTYPES.includes(subtype);
