import type { UI_CardStarNode, UI_MinStarNode } from '../../../gen/Hero';
import type { List } from '../../../toolkit';

/** The list never shows more stars than this, even if the server sends a wrong number. */
const MOST_STARS = 30;

/** Fills a list with stars. The first `lit` ones shine, the others are dark. */
export function showStars(list: List<UI_MinStarNode | UI_CardStarNode>, count: number, lit = count): void {
  list.itemRenderer = (i, cell) => {
    cell.m_c1.selectedIndex = i < lit ? 1 : 0;
  };
  list.numItems = Math.min(count, MOST_STARS);
}
