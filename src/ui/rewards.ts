import { notices } from '../core/notices';
import { ZelLang } from '../core/texts/ZelLang';
import { BagModel } from '../model/item/BagModel';
import { itemOf, type Reward } from '../model/item/SItem';
import type { List, UiObject } from '../toolkit';
import type { ItemBigGrid } from './cells/ItemBigGrid';
import type { ItemGrid } from './cells/ItemGrid';
import type { ItemHasNameGrid } from './cells/ItemHasNameGrid';

/** Lists rewards in item cells. A click on a cell shows the item's tip. */
export function showRewards(
  list: List<ItemGrid | ItemBigGrid | ItemHasNameGrid>,
  rewards: readonly Reward[] = [],
): void {
  list.itemRenderer = (i, cell) => cell.setData(itemOf(...rewards[i]));
  list.numItems = rewards.length;
}

/** Whether the bag has a free cell for each reward. */
export const hasRoomFor = (rewards: readonly unknown[]) => BagModel.ins().residueGridNum() >= rewards.length;

/** Returns whether the bag has a free cell for each reward. If not, a notice tells the player. */
export function requireRoomFor(rewards: readonly unknown[]): boolean {
  const hasRoom = hasRoomFor(rewards);
  if (!hasRoom) notices.tip(ZelLang.getLang('pack_err_6'));
  return hasRoom;
}

/** Lets the icon of an item fly from an object to the bag. It starts `inset` pixels inside the object's corner. */
export function flyFrom(node: UiObject | null | undefined, itemId: number, inset = 0): void {
  if (!node) return;
  const { x, y } = node.toStage(inset, inset);
  notices.flyItem(itemId, x, y);
}

/**
 * Lets rewards fly from their cells to the bag. Rewards whose cells are scrolled out of view start at the corner of the
 * list. Returns false, without a flight, when the bag has too little room.
 */
export function flyListitemToPackage(list: List, rewards: readonly Reward[]): boolean {
  if (!hasRoomFor(rewards)) return false;
  for (const [i, [itemId]] of rewards.entries()) flyFrom(list.getItem(i) ?? list, itemId);
  return true;
}
