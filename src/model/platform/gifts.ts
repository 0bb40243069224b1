import type { Reward } from '../item/SItem';

/** How a gift stands. */
export const GiftState = { due: 0, closed: 1, claimed: 2 } as const;

/** Claimed gifts are a bit each, by their row; further rows than there are bits can't be claimed. */
export const isClaimed = (bits: number, { id }: { id: number }): boolean =>
  id <= 32 && ((bits >>> (id - 1)) & 1) === 1;

/** Rows tell item and count alone. */
export type Gifts = readonly Reward[];
