/** Height of the head bar over the foot point, by look. */
export const HEIGHTS: Record<number, number> = {
  2001: 92,
  2002: 70,
  2003: 108,
  2004: 146,
  2005: 78,
  2006: 66,
  2007: 196,
  2008: 104,
  2201: 56,
  2202: 74,
  3001: 118,
  3002: 122,
};

/** How tall figures stand in the hall of bosses, and how far they are enlarged at most. */
const WINDOW_HEIGHT = 270;
const LARGEST = 2.1;
/** The cells of the bounties are smaller than the hall. */
const CELL = 0.68;

const scaleOf = (look: number): number => Math.min(WINDOW_HEIGHT / HEIGHTS[look], LARGEST);

/** Place and scale of a figure in the hall of bosses. */
export function stanceIn(look: number): string {
  const scale = scaleOf(look).toFixed(2);
  return `0,0,${scale},${scale}`;
}

export function scaleAmongBounties(look: number): string {
  const scale = (scaleOf(look) * CELL).toFixed(2);
  return `${scale},${scale}`;
}
