interface Spot {
  x: number;
  y: number;
}

/** Where on the stage the icon of a piece starts that is put on; nowhere until something was. */
export const wornFrom = {
  place: null as Spot | null,
  /** The cell of the bag that was clicked last. */
  inBag: null as Spot | null,
};
