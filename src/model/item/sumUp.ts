type Amount = readonly [itemId: number, count: number, ...rest: unknown[]];

/** Adds up the counts of each item. The result has one entry for each item, sorted by item id. */
export function sumUp(amounts: readonly Amount[]): [itemId: number, count: number][] {
  const sums = new Map<number, number>();
  for (const [itemId, count] of amounts) sums.set(itemId, (sums.get(itemId) ?? 0) + count);
  return [...sums].sort(([a], [b]) => a - b);
}
