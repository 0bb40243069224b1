// The items that stand for money. They go to the player's purse, not into his bag.

export const GOLD = 1_019_000;
export const INGOTS = 1_019_095;
export const DIAMONDS = 1_010_080;
