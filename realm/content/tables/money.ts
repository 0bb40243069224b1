/** The things that stand for money: it lies in purses, not in bags. */
export const [GOLD, INGOTS, DIAMONDS] = [1_019_000, 1_019_095, 1_010_080] as const;
