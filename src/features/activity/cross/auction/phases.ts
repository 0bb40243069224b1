import { serverNow } from '../../../../core/serverDate';
import type { CrossAuction } from '../CrossAuction';

/** What an auction is at; each has a page of the window. */
export const Phase = { waiting: 0, bidding: 1, pause: 2, over: 3 } as const;
export type Phase = (typeof Phase)[keyof typeof Phase];

/** After each piece but the last there is a pause before the next. */
export function phaseOf(auction: CrossAuction): Phase {
  const { acuStartTimes, auctionAry, currPaiIdx, duiEndTime, isLastPiece } = auction;
  if (serverNow() < acuStartTimes) return Phase.waiting;
  if (currPaiIdx === auctionAry.length || (duiEndTime > 0 && isLastPiece)) return Phase.over;
  return duiEndTime > serverNow() ? Phase.pause : Phase.bidding;
}
