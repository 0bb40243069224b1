import { ItemConst } from '../../../core/constants/ItemConst';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TextField, UiObject } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';

const ENOUGH_COLOUR = '#DDBB88';
const SHORT_COLOUR = '#FF0000';

/** Shows an item that is for sale, and its name in the item's colour. */
export function showGoods(grid: UiObject, name: TextField, entry: number, count: number): void {
  const item = itemOf(entry, count);
  (grid as ItemGrid | ItemBigGrid).setData(item);
  const { name1 = '', field4 = '' } = item.getLocalInfo ?? {};
  name.text = name1;
  name.color = field4;
}

/** Writes a price in ingots. It is red if the player doesn't have enough. */
export function showPrice(text: TextField, price: number): void {
  text.text = `${price}`;
  text.color = RoleModel.ins().info.ingot >= price ? ENOUGH_COLOUR : SHORT_COLOUR;
}

/** Converts a price in ingots into a `Cost`, the form that `canPay` and `askToPay` need. */
export const ingots = (price: number): Cost => [ItemConst.YUAN_BAO, price];
