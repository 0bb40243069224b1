/** An item icon that flies from a place on the stage into the bag. */
export class FlyIconInfo {
  itemId = 0;
  /** Where the flight begins, in stage pixels. */
  sPos: { x: number; y: number } | null = null;
  iconUrl = '';
}
