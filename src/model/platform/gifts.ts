import type { Reward } from '../item/SItem';

/** State of a gift: it can be claimed, the player doesn't meet its conditions, or he has claimed it. */
export const GiftState = { due: 0, closed: 1, claimed: 2 } as const;

/** Whether a gift is claimed. `bits` has one bit for each of the first 32 gifts; later gifts never count as claimed. */
export const isClaimed = (bits: number, { id }: { id: number }): boolean =>
  id <= 32 && ((bits >>> (id - 1)) & 1) === 1;

/** The items of a gift. */
export type Gifts = readonly Reward[];
