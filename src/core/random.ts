/** Returns a random whole number from `low` to `high`, both included. */
export const randomInt = (low: number, high: number): number =>
  low + Math.floor(Math.random() * (high - low + 1));

/** Returns a random item of a list; `undefined` if the list is empty. */
export const randomItem = <T>(list: readonly T[]): T | undefined => list[randomInt(0, list.length - 1)];
