import type { UI_ItemBigSkin } from '../../../gen/Common1';
import { itemOf } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';

/** Shows an item with its count in a big cell. */
export function fillCell(cell: UI_ItemBigSkin, itemId: number, count: number): void {
  (cell as ItemBigGrid).setData(itemOf(itemId, count));
}
