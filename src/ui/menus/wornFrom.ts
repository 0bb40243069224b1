interface StagePoint {
  x: number;
  y: number;
}

/**
 * When the player puts on a piece, its icon flies to the equipment slot. These are the points on the stage where the
 * flight can start.
 */
export const wornFrom = {
  /** Where the next flight starts; null until the player has put something on. */
  place: null as StagePoint | null,
  /** The cell of the bag that was clicked last. */
  inBag: null as StagePoint | null,
};
