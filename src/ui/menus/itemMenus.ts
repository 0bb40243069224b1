import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { BagModel } from '../../model/item/BagModel';
import { isMountKind, type SItem } from '../../model/item/SItem';
import { onGoodCanSell } from '../../model/trade/market';
import { ItemKey, ItemMenu, type MenuEntry, MenuType } from './menuKeys';

/** Makes an entry whose label is one of the interface texts. */
const entry = (data: number, textKey: string): MenuEntry => ({ label: ZelLang.getLang(textKey), data });
/** Makes an entry whose label is in the table `Lang`. */
const tableEntry = (data: number, textKey: string): MenuEntry => ({ label: Lang.get(textKey), data });

const useEntry = () => entry(ItemKey.menuKey30, 'packmenuuse');
const moveToBagEntry = () => entry(ItemKey.menuKey51, 'packmenu_out');

// Each of the following functions returns the menu entry for an item, or an empty list if the action isn't possible.

function useIfAllowed(item: SItem): MenuEntry[] {
  const job = item.getLocalInfo?.allowableclass ?? 0;
  const isForOtherJob = job !== 0 && job !== GConst.MYJOB;
  return BagModel.ins().isBingJia(item.configId) && isForOtherJob ? [] : [useEntry()];
}

function wearIfPossible(item: SItem): MenuEntry[] {
  return RongHunModel.ins().isCanWearEquip(item.configId) ? [entry(ItemKey.menuKey34, 'packmenu1')] : [];
}

function splitIfFused(item: SItem): MenuEntry[] {
  const isFused = BagModel.ins().isBingJiaEquip(item) && !isMountKind(item.getLocalInfo);
  return isFused ? [entry(ItemKey.menuKey52, 'packsplit')] : [];
}

function sellIfAllowed(item: SItem): MenuEntry[] {
  const isForSale = item.containerId === BagModel.ID_PACK && item.bind === 0 && onGoodCanSell(item.configId);
  return isForSale ? [tableEntry(ItemKey.menuKey55, 'packmenu_shangjia')] : [];
}

/** The entries for items in the bag and the storage, by the kind of menu. */
const BAG_MENUS: Record<number, (item: SItem) => MenuEntry[]> = {
  [ItemMenu.MINI_BAG_NORMAL]: useIfAllowed,
  [ItemMenu.MINI_BAG_ALL_USE]: () => [useEntry()],
  [ItemMenu.MINI_BAG_EQUIP]: (item) => [...wearIfPossible(item), ...splitIfFused(item)],
  [ItemMenu.BAG_INPUT_STORE]: () => [entry(ItemKey.menuKey50, 'packmenu_input')],
  [ItemMenu.STORE_OUT_BAG]: () => [moveToBagEntry()],
};

/** The entries of an item's menu. `type` is a `MenuType`, and `miniType` an `ItemMenu`. */
export function getMenuList(type: number, miniType: number, item: SItem): MenuEntry[] {
  switch (type) {
    case MenuType.MENU_ROLE:
      return [entry(ItemKey.menuKey37, 'packmenu_up'), ...splitIfFused(item)];
    case MenuType.MENU_TREASURE:
      return miniType === ItemMenu.TREASURE_OUT_BAG ? [moveToBagEntry()] : [];
    case MenuType.MENU_BAG:
      return [...(BAG_MENUS[miniType]?.(item) ?? []), ...sellIfAllowed(item)];
    default:
      return [];
  }
}

/**
 * The menu that makes a branded piece: "forge" for the first piece of a slot, "raise" for the later ones. The first
 * pieces are listed in a row of the table `CommonParams`.
 */
export function getYaoShuangMenu(made: number, paramsRow: number): MenuEntry[] {
  const firstPieces = ConfigData.ins().CommonParams[paramsRow]?.Params;
  if (!firstPieces) return [];
  return firstPieces.map(Number).includes(made)
    ? [tableEntry(ItemKey.menuKey53, 'packmenu_dazao')]
    : [tableEntry(ItemKey.menuKey54, 'packmenu_shengjie')];
}
