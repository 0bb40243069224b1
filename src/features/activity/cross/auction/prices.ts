/** Each bid must be higher than the one before by this part of the starting price. */
const STEP = 0.05;

/** The prices of a lot, in ingots. */
interface Prices {
  /** The highest bid, or the starting price if there is no bid yet. */
  current: number;
  /** How much higher the next bid must be. */
  step: number;
  /** The lowest possible next bid. */
  lowestBid: number;
}

/** Returns the prices of a lot. `highestBid` is 0 if there is no bid yet. */
export function pricesOf(basePrice: number, highestBid: number): Prices {
  const current = highestBid || basePrice;
  const step = Math.ceil(basePrice * STEP);
  return { current, step, lowestBid: current + step };
}
