/** The things that stand for money: it lies in purses, not in bags. */
export const GOLD = 1_019_000;
export const INGOTS = 1_019_095;
export const DIAMONDS = 1_010_080;
