import { Hook } from '../../core/Hook';
import type { ItemCfgRow } from '../../core/ResUrl';

/**
 * Events of the player's items that windows and other features react to. Items know nothing of them: each feature adds
 * its functions here.
 */
export const itemHooks = {
  /**
   * The player asks to wear a piece whose icon will fly to the given slot. Runs with 0 if no icon will fly after all.
   */
  wearing: new Hook<[slot: number]>(),
  /** The player now wears a piece. Its icon flies to its slot, in the window with the given id. */
  worn: new Hook<[row: ItemCfgRow, window: number]>(),
  /** The player has put on a piece of ordinary equipment in the given slot. */
  turnPieceWorn: new Hook<[slot: number]>(),
  /** The player has picked up an item. */
  found: new Hook<[itemId: number]>(),
  /** The player has recycled items and gets rewards for them. */
  recycled: new Hook<[rewards: readonly [itemId: number, count: number][]]>(),
};
