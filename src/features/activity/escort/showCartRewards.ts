import { itemOf, type Reward } from '../../../model/item/SItem';
import type { List } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { ActState, DailyModel } from '../days/DailyModel';

const [PLAIN, DOUBLE] = [0, 2];
/** Days on which carts bring twice as much. */
const DOUBLE_DAYS = [104, 108];

const isDoubled = () =>
  DOUBLE_DAYS.some((activity) => DailyModel.ins().checkActState(activity) === ActState.Running);

/** Lists what a cart brings; on some days it is twice as much, and marked so. */
export function showCartRewards(list: List, rewards: readonly Reward[], doubles = true): void {
  const isDouble = doubles && isDoubled();
  list.itemRenderer = (i, cell) => {
    const [itemId, num, bind] = rewards[i];
    const grid = cell as ItemGrid;
    grid.setData(itemOf(itemId, isDouble ? num * 2 : num, bind));
    grid.m_c4.selectedIndex = isDouble ? DOUBLE : PLAIN;
  };
  list.numItems = rewards.length;
}
