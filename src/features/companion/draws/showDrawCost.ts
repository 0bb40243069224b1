import { ColorConst } from '../../../core/ColorConst';
import { itemOf } from '../../../model/item/SItem';
import type { TextField } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { showNeed } from '../../../ui/costs';
import { type DrawKind, HeroDrawModel } from './HeroDrawModel';

/** Colours of the cost when the player can pay it, and when he can't. */
const COLORS = [ColorConst.GREEN, ColorConst.RED] as const;

/** Shows the item that a draw costs in `cell`, and the player's number of it and the price in `text`. */
export function showDrawCost(kind: DrawKind, cell: ItemGrid, text: TextField): void {
  const model = HeroDrawModel.ins();
  const cost = model.costOf(kind);
  const isFree = model.isFree(kind);
  cell.visible = !isFree;
  if (isFree) {
    text.text = '免费';
    text.color = ColorConst.GREEN;
    return;
  }
  cell.setData(itemOf(cost[0]), 0, -1);
  showNeed(text, cost, { colors: COLORS });
}
