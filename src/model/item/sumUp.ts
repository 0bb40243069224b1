type Amount = readonly [itemId: number, count: number, ...rest: unknown[]];

/** Counts each item once, with all that comes of it; the lowest number first. */
export function sumUp(amounts: readonly Amount[]): [itemId: number, count: number][] {
  const sums = new Map<number, number>();
  for (const [itemId, count] of amounts) sums.set(itemId, (sums.get(itemId) ?? 0) + count);
  return [...sums].sort(([a], [b]) => a - b);
}
