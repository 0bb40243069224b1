import { ItemConst } from '../../../core/constants/ItemConst';
import type { Cost } from '../../../model/item/cost';
import { itemOf } from '../../../model/item/SItem';
import type { TextField } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { showNeed } from '../../../ui/costs';

/** Colours of a price that the player can pay, and of one that he can't. */
const PRICE_COLOURS = ['#DDBB88', '#FF0000'] as const;

/** Shows an item that is for sale, and its name in the item's colour. */
export function showGoods(grid: ItemGrid | ItemBigGrid, name: TextField, entry: number, count: number): void {
  const item = itemOf(entry, count);
  grid.setData(item);
  const { name1 = '', field4 = '' } = item.getLocalInfo ?? {};
  name.text = name1;
  name.color = field4;
}

/** Converts a price in ingots into a `Cost`, the form that `canPay` and `askToPay` need. */
export const ingots = (price: number): Cost => [ItemConst.YUAN_BAO, price];

/** Writes a price in ingots. It is red if the player doesn't have enough. */
export const showPrice = (text: TextField, price: number): void =>
  showNeed(text, ingots(price), { needOnly: true, colors: PRICE_COLOURS });
