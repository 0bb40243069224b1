import { ColorConst } from '../../../core/ColorConst';
import { itemOf } from '../../../model/item/SItem';
import type { TextField, UiObject } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { showNeed } from '../../../ui/costs';
import { type DrawKind, HeroDrawModel } from './HeroDrawModel';

const COLORS = [ColorConst.GREEN, ColorConst.RED] as const;

/** Shows what a draw takes, and whether the player has it. */
export function showDrawCost(kind: DrawKind, cell: UiObject, text: TextField): void {
  const model = HeroDrawModel.ins();
  const cost = model.costOf(kind);
  const isFree = model.isFree(kind);
  cell.visible = !isFree;
  if (isFree) {
    text.text = '免费';
    text.color = ColorConst.GREEN;
    return;
  }
  (cell as ItemGrid).setData(itemOf(cost[0]), 0, -1);
  showNeed(text, cost, { colors: COLORS });
}
