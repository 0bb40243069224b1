import { serverNow } from '../../../../core/serverDate';
import type { CrossAuction } from '../CrossAuction';

/** The phases of an auction. Each one has a page in the window. `pause` is the time between two lots. */
export const Phase = { waiting: 0, bidding: 1, pause: 2, over: 3 } as const;
export type Phase = (typeof Phase)[keyof typeof Phase];

/** The present phase of an auction. There is no pause after the last lot: the auction is over. */
export function phaseOf(auction: CrossAuction): Phase {
  const { acuStartTimes, auctionAry, currPaiIdx, duiEndTime, isLastLot } = auction;
  if (serverNow() < acuStartTimes) return Phase.waiting;
  if (currPaiIdx === auctionAry.length || (duiEndTime > 0 && isLastLot)) return Phase.over;
  return duiEndTime > serverNow() ? Phase.pause : Phase.bidding;
}
