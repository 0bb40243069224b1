/** Scene ids. */
export const TOWN = 12;
export const FOREST = 101;
