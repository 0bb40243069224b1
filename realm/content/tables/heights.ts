/** The height of the name and the health bar over a figure's feet, in pixels, by the figure's look. */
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

/** The height of a figure in the window of bosses, in pixels. */
const WINDOW_HEIGHT = 270;
/** Small figures are enlarged by no more than this factor. */
const LARGEST_SCALE = 2.1;
/** Figures in the list of bounties are smaller than in the window of bosses by this factor. */
const BOUNTY_SCALE = 0.68;

/** The scale of a figure in the window of bosses. */
const scaleOf = (look: number): number => Math.min(WINDOW_HEIGHT / HEIGHTS[look], LARGEST_SCALE);

/** The position and the scale of a figure in the window of bosses, as the text `x,y,scaleX,scaleY`. */
export function stanceIn(look: number): string {
  const scale = scaleOf(look).toFixed(2);
  return `0,0,${scale},${scale}`;
}

/** The scale of a figure in the list of bounties, as the text `scaleX,scaleY`. */
export function scaleAmongBounties(look: number): string {
  const scale = (scaleOf(look) * BOUNTY_SCALE).toFixed(2);
  return `${scale},${scale}`;
}
