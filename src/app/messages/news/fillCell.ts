/*
 * Fills a cell from the item's row in ItemCfg. An id without a row counts as display 0 and quality
 * 0, so only the count can show.
 */
import { ConfigData } from '../../../core/ConfigData';
import { ResUrl } from '../../../core/ResUrl';
import type { UI_ItemBigSkin } from '../../../gen/Common1';
import { PictureLoader } from '../../../toolkit';

declare module '../../../core/ResUrl' {
  interface ItemCfgRow {
    quality: number;
  }
}

/** Common things have no coloured ground. */
const FIRST_COLOURED = 2;

/** Shows an item with its count in a big cell. */
export function fillCell(cell: UI_ItemBigSkin, itemId: number, count: number): void {
  const { displayId = 0, quality = 0 } = ConfigData.ins.ItemCfg[itemId] ?? {};
  const { m_iconImg, m_gradeBg, m_num } = cell;
  // A cell filled before keeps its loader, so it can be filled again for another item without a
  // new one.
  const icon = m_iconImg.node instanceof PictureLoader ? m_iconImg.node : new PictureLoader();
  icon.fit = 'contain';
  icon.setSize(m_iconImg.width, m_iconImg.height);
  icon.url = displayId > 0 ? ResUrl.getItemIconUrl(displayId, true) : '';
  m_iconImg.node = icon;
  m_gradeBg.url = quality >= FIRST_COLOURED ? ResUrl.getItemIconBgUrl(quality, true) : '';
  m_num.text = count > 1 ? `${count}` : '';
}
