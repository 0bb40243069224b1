import { Hook } from '../../core/Hook';
import type { ItemCfgRow } from '../../core/ResUrl';

/** What the interface does when the player's items change. The service knows no window: those join in here. */
export const itemHooks = {
  /** A piece whose icon flies to its slot is asked to be worn there; 0 when none will fly. */
  wearing: new Hook<[slot: number]>(),
  /** The piece is worn: its icon starts, and the window that shows its slot opens. */
  worn: new Hook<[row: ItemCfgRow, window: number]>(),
  /** A piece of a set that turns open is worn in that slot. */
  turnPieceWorn: new Hook<[slot: number]>(),
  /** Something came from the ground into the bag. */
  found: new Hook<[itemId: number]>(),
  /** A recycling has brought something. */
  recycled: new Hook<[rewards: readonly [itemId: number, count: number][]]>(),
};
