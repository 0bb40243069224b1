import { itemOf, type Reward } from '../../../model/item/SItem';
import type { List } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/ItemGrid';
import { EscortModel } from './EscortModel';

const [PLAIN, DOUBLE] = [0, 2];

/** Lists what a cart brings; on some days it is twice as much, and marked so. */
export function showCartRewards(list: List, rewards: readonly Reward[], doubles = true): void {
  const isDouble = doubles && EscortModel.ins().isDouble();
  list.itemRenderer = (i, cell) => {
    const [itemId, num, bind] = rewards[i];
    const grid = cell as ItemGrid;
    grid.setData(itemOf(itemId, isDouble ? num * 2 : num, bind));
    grid.m_c4.selectedIndex = isDouble ? DOUBLE : PLAIN;
  };
  list.numItems = rewards.length;
}
