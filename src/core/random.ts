/** A whole number between the two, both included. */
export const randomInt = (low: number, high: number): number =>
  low + Math.floor(Math.random() * (high - low + 1));

export const randomItem = <T>(list: readonly T[]): T | undefined => list[randomInt(0, list.length - 1)];
