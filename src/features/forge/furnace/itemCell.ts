import type { UI_SelectedItemBig } from '../../../gen/Furnace';
import type { SItem } from '../../../model/item/SItem';

/** Shows an item, or an empty cell. A click shows no tip, because the list handles clicks. */
export function showCell(cell: UI_SelectedItemBig, item: SItem | undefined, isMarked = false): void {
  const grid = cell.m_itemGrid;
  grid.isShowClickTips = false;
  grid.setData(item);
  grid.visible = item !== undefined;
  cell.m_imgBg.visible = item === undefined;
  cell.m_c1.selectedIndex = isMarked ? 1 : 0;
}
