/** What the bag's window shows when it opens. */
export interface BagOpening {
  /** Index of the tab; null if the data with which the window is opened name none. */
  tab: number | null;
  /** The panel beside the items: a value of `Side`. Null keeps the present one. */
  side: number | null;
  /** Index of the soul that is shown, among the souls of the role panel; −1 for none. */
  soul: number;
  /** The decoration that the player has just put on: its icon flies to its slot. 0 for none. */
  itemId: number;
}

/** The panel with the player's equipment: `Side.role`. */
const ROLE = 0;
/** Panels by their number in the data with which the window is opened. */
const SIDES: Record<number, number> = { 1: ROLE, 2: 1 };

/**
 * Reads the data with which the window is opened. `[2]` names a panel, `{ tab: 2 }` a tab (both are counted from 1),
 * `{ rong: 0 }` a soul, and `{ itemId }` a decoration.
 */
export function readOpening(data: unknown): BagOpening {
  const opening: BagOpening = { tab: null, side: null, soul: -1, itemId: 0 };
  if (data === null || data === undefined) return { ...opening, side: ROLE };
  const { tab, rong, itemId } = data as { tab?: unknown; rong?: unknown; itemId?: unknown };
  if (Array.isArray(data)) opening.side = SIDES[Number.parseInt(`${data[0]}`, 10)] ?? null;
  if (tab !== undefined) return { ...opening, tab: Math.max(Number(tab) - 1, 0) };
  return { ...opening, soul: Number(rong ?? -1), itemId: Number(itemId ?? 0) };
}
