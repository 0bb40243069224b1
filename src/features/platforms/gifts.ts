import type { Reward } from '../../model/item/SItem';

/** How a gift stands. */
export const GiftState = { due: 0, closed: 1, claimed: 2 } as const;

/** Claimed gifts are a bit each, by their row. */
export const isClaimed = (bits: number, { id }: { id: number }): boolean => ((bits >>> (id - 1)) & 1) === 1;

/** Rows tell item and count alone. */
export type Gifts = readonly Reward[];
