import type { UI_CardStarNode, UI_MinStarNode } from '../../../gen/Hero';
import type { List } from '../../../toolkit';

/** Fills a list with stars, the first ones lit. */
export function showStars(list: List, count: number, lit = count): void {
  list.itemRenderer = (i, cell) => {
    (cell as UI_MinStarNode | UI_CardStarNode).m_c1.selectedIndex = i < lit ? 1 : 0;
  };
  list.numItems = count;
}
