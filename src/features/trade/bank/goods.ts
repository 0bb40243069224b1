import { ItemConst } from '../../../core/constants/ItemConst';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TextField, UiObject } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';

const ENOUGH = '#DDBB88';
const SHORT = '#FF0000';

/** Shows what is sold, with its name in its colour. */
export function showGoods(grid: UiObject, name: TextField, entry: number, count: number): void {
  const item = itemOf(entry, count);
  (grid as ItemGrid | ItemBigGrid).setData(item);
  const { name1 = '', field4 = '' } = item.getLocalInfo ?? {};
  name.text = name1;
  name.color = field4;
}

/** Writes a price in a colour that says whether the player has as many ingots. */
export function showPrice(text: TextField, price: number): void {
  text.text = `${price}`;
  text.color = RoleModel.ins().info.ingot >= price ? ENOUGH : SHORT;
}

export const ingots = (price: number): Cost => [ItemConst.YUAN_BAO, price];
