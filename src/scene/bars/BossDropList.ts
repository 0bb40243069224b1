/*
 * Fills a row of item cells from a list of drops and sizes the row to their number, with each cell
 * showing a background by quality, a count and an icon.
 */
import { ConfigData } from '../../core/ConfigData';
import type { DropPreview } from '../../core/events/operationEvents';
import { ResUrl } from '../../core/ResUrl';
import { UI_BossDropList, type UI_ItemSkin } from '../../gen/Common1';
import { ImageSprite } from '../parts/ImageSprite';

const CELL_WIDTH = 55;
const ICON_SIZE = 52;

/** The row of things that a boss may drop, above its head. */
export class BossDropList extends UI_BossDropList {
  setData(items: readonly DropPreview[]): void {
    this.m_list.itemRenderer = (index, cell) => showItem(cell as UI_ItemSkin, items[index]);
    this.m_list.numItems = items.length;
    // Three items give 165; at a list scale of 0.5, the list becomes 330 wide and still covers
    // 165.
    this.width = CELL_WIDTH * items.length;
    // The list is drawn smaller than the row.
    this.m_list.width = this.width / this.m_list.scaleX;
  }
}

function showItem(cell: UI_ItemSkin, { itemId, itemCount }: DropPreview): void {
  const row = ConfigData.ins.ItemCfg[itemId];
  cell.m_gradeBg.url = ResUrl.getItemIconBgUrl(row?.quality ?? 0);
  // A single item shows no number.
  cell.m_num.text = itemCount > 1 ? `${itemCount}` : '';
  const icon = new ImageSprite();
  // Removes the icon of an earlier filling, which would otherwise stay under the new one.
  cell.m_iconImg.removeChildren();
  cell.m_iconImg.addChild(icon);
  icon.load(ResUrl.getItemIconUrl(row?.displayId ?? 0), (image) => image.setSize(ICON_SIZE));
}
