import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { BagModel } from '../../model/item/BagModel';
import { isMountKind, type SItem } from '../../model/item/SItem';
import { onGoodCanSell } from '../../model/trade/market';
import { ItemKey, ItemMenu, type MenuEntry, MenuType } from './menuKeys';

const entry = (data: number, key: string): MenuEntry => ({ label: ZelLang.getLang(key), data });
/** Their texts stand in the table of configuration texts. */
const tableEntry = (data: number, key: string): MenuEntry => ({ label: Lang.get(key), data });

const use = () => entry(ItemKey.menuKey30, 'packmenuuse');
const takeOut = () => entry(ItemKey.menuKey51, 'packmenu_out');
const splitFused = (item: SItem) =>
  BagModel.ins().isBingJiaEquip(item) && !isMountKind(item.getLocalInfo)
    ? [entry(ItemKey.menuKey52, 'packsplit')]
    : [];

/** Parts for another job can't be used. */
function useOrNothing(item: SItem): MenuEntry[] {
  const job = item.getLocalInfo?.allowableclass ?? 0;
  return BagModel.ins().isBingJia(item.configId) && job !== 0 && job !== GConst.MYJOB ? [] : [use()];
}

const wear = (item: SItem) =>
  RongHunModel.ins().isCanWearEquip(item.configId) ? [entry(ItemKey.menuKey34, 'packmenu1')] : [];

const BAG: Record<number, (item: SItem) => MenuEntry[]> = {
  [ItemMenu.MINI_BAG_NORMAL]: useOrNothing,
  [ItemMenu.MINI_BAG_ALL_USE]: () => [use()],
  [ItemMenu.MINI_BAG_EQUIP]: (item) => [...wear(item), ...splitFused(item)],
  [ItemMenu.BAG_INPUT_STORE]: () => [entry(ItemKey.menuKey50, 'packmenu_input')],
  [ItemMenu.STORE_OUT_BAG]: () => [takeOut()],
};

/** What players may sell can be put up for sale from the bag. */
function sale(item: SItem): MenuEntry[] {
  const isForSale = item.containerId === BagModel.ID_PACK && item.bind === 0 && onGoodCanSell(item.configId);
  return isForSale ? [tableEntry(ItemKey.menuKey55, 'packmenu_shangjia')] : [];
}

/** What can be done with an item, in the window that shows it. */
export function getMenuList(type: number, miniType: number, item: SItem): MenuEntry[] {
  if (type === MenuType.MENU_ROLE) return [entry(ItemKey.menuKey37, 'packmenu_up'), ...splitFused(item)];
  if (type === MenuType.MENU_TREASURE) return miniType === ItemMenu.TREASURE_OUT_BAG ? [takeOut()] : [];
  if (type !== MenuType.MENU_BAG) return [];
  return [...(BAG[miniType]?.(item) ?? []), ...sale(item)];
}

/** A branded piece is forged when it is the first of its slot, else raised. */
export function getYaoShuangMenu(made: number, paramsRow: number): MenuEntry[] {
  const row = ConfigData.ins().CommonParams[paramsRow];
  if (!row?.Params) return [];
  return row.Params.map(Number).includes(made)
    ? [tableEntry(ItemKey.menuKey53, 'packmenu_dazao')]
    : [tableEntry(ItemKey.menuKey54, 'packmenu_shengjie')];
}
