/** A bid must be higher than the last by this share of the price that the piece starts at. */
const STEP = 0.05;

/** What can be bid on a piece: without a bid its price counts as the last. */
export function biddingOf(
  basePrice: number,
  lastBid: number,
): { current: number; step: number; least: number } {
  const current = lastBid || basePrice;
  const step = Math.ceil(basePrice * STEP);
  return { current, step, least: current + step };
}
