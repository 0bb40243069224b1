/** An item's icon that a window will fly into the bag later. */
export class FlyIconInfo {
  itemId = 0;
  /** Where on the stage it starts. */
  sPos: { x: number; y: number } | null = null;
  iconUrl = '';
}
