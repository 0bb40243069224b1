import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TextField, UiObject } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';

const RECHARGE_TAB = 2;
const ENOUGH = '#DDBB88';
const SHORT = '#FF0000';

/** Shows what is sold, with its name in its colour. */
export function showGoods(grid: UiObject, name: TextField, entry: number, count: number): void {
  const item = itemOf(entry, count);
  (grid as ItemGrid | ItemBigGrid).setData(item);
  const { name1 = '', field4 = '' } = item.getLocalInfo ?? {};
  name.text = name1;
  if (field4) name.color = field4;
}

/** Writes a price in a colour that says whether the player has as many ingots. */
export function showPrice(text: TextField, price: number): void {
  text.text = `${price}`;
  text.color = RoleModel.ins().info.ingot >= price ? ENOUGH : SHORT;
}

/** Whether the player has so many ingots; else it leads to where he gets more. */
export function canPayIngots(price: number): boolean {
  const isEnough = RoleModel.ins().info.ingot >= price;
  if (!isEnough) ViewOpenManager.ins.openWindow(GConst.WINDOW_SHOP, [RECHARGE_TAB]);
  return isEnough;
}
