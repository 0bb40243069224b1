import { notices } from '../core/notices';
import { ZelLang } from '../core/texts/ZelLang';
import { BagModel } from '../model/item/BagModel';
import { itemOf, type Reward } from '../model/item/SItem';
import type { List, UiObject } from '../toolkit';
import type { ItemBigGrid } from './cells/ItemBigGrid';
import type { ItemGrid } from './cells/ItemGrid';
import type { ItemHasNameGrid } from './cells/ItemHasNameGrid';

/** Draws what is given as cells that tell about their item. */
export function showRewards(list: List, rewards: readonly Reward[] = []): void {
  list.itemRenderer = (i, cell) =>
    (cell as ItemGrid | ItemBigGrid | ItemHasNameGrid).setData(itemOf(...rewards[i]));
  list.numItems = rewards.length;
}

export const hasRoomFor = (rewards: readonly unknown[]) => BagModel.ins().residueGridNum() >= rewards.length;

/** The same, and tells whoever has none. */
export function requireRoomFor(rewards: readonly unknown[]): boolean {
  if (!hasRoomFor(rewards)) notices.tip(ZelLang.getLang('pack_err_6'));
  return hasRoomFor(rewards);
}

/** An item flies from a cell or button into the bag. */
export function flyFrom(node: UiObject | null | undefined, itemId: number, inset = 0): void {
  if (!node) return;
  const { x, y } = node.toStage(inset, inset);
  notices.flyItem(itemId, x, y);
}

/** What is given flies from its cells into the bag, if that has room; what is scrolled out of view, from the list. */
export function flyListitemToPackage(list: List, rewards: readonly Reward[]): boolean {
  if (!hasRoomFor(rewards)) return false;
  for (const [i, [itemId]] of rewards.entries()) flyFrom(list.getItem(i) ?? list, itemId);
  return true;
}
