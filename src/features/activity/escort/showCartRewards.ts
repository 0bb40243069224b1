import { itemOf, type Reward } from '../../../model/item/SItem';
import type { List } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { ActState, DailyModel } from '../days/DailyModel';

/** The marks of an item cell. */
const Mark = { none: 0, double: 2 } as const;
/** Ids of the activities during which the rewards of carts are doubled. */
const DOUBLE_REWARDS = [104, 108];

const areRewardsDoubled = () =>
  DOUBLE_REWARDS.some((activity) => DailyModel.ins().checkActState(activity) === ActState.Running);

/**
 * Lists the rewards for a cart. During some activities they are doubled and marked, unless `canDouble` is false.
 */
export function showCartRewards(
  list: List<ItemGrid>,
  rewards: readonly Reward[],
  { canDouble = true } = {},
): void {
  const isDoubled = canDouble && areRewardsDoubled();
  list.itemRenderer = (i, cell) => {
    const [itemId, count, bind] = rewards[i];
    cell.setData(itemOf(itemId, isDoubled ? count * 2 : count, bind));
    cell.m_c4.selectedIndex = isDoubled ? Mark.double : Mark.none;
  };
  list.numItems = rewards.length;
}
