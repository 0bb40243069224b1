/** What the bag is opened for. */
export interface BagOpening {
  /** Page of the window's tab; none when the opener doesn't name one. */
  tab: number | null;
  /** Panel beside the grid; none leaves the one that shows. */
  side: number | null;
  /** The soul of a page of equipment that is to be opened; −1 for none. */
  soul: number;
  /** A decoration that was just put on and now flies to its slot; 0 for none. */
  itemId: number;
}

const ROLE = 0;
const SIDES: Record<number, number> = { 1: ROLE, 2: 1 };

/** Reads the data with which a window or a link opens the bag; tabs and panels count from 1 there. */
export function readOpening(data: unknown): BagOpening {
  const opening: BagOpening = { tab: null, side: null, soul: -1, itemId: 0 };
  if (data === null || data === undefined) return { ...opening, side: ROLE };
  const { tab, rong, itemId } = data as { tab?: unknown; rong?: unknown; itemId?: unknown };
  if (Array.isArray(data)) opening.side = SIDES[Number.parseInt(`${data[0]}`, 10)] ?? null;
  if (tab !== undefined) return { ...opening, tab: Math.max(Number(tab) - 1, 0) };
  return { ...opening, soul: Number(rong ?? -1), itemId: Number(itemId ?? 0) };
}
