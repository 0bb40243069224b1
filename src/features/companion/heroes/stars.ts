import type { UI_CardStarNode, UI_MinStarNode } from '../../../gen/Hero';
import type { List } from '../../../toolkit';

/** More than any companion has; a broken record may name millions. */
const MOST = 30;

/** Fills a list with stars, the first ones lit. */
export function showStars(list: List, count: number, lit = count): void {
  list.itemRenderer = (i, cell) => {
    (cell as UI_MinStarNode | UI_CardStarNode).m_c1.selectedIndex = i < lit ? 1 : 0;
  };
  list.numItems = Math.min(count, MOST);
}
