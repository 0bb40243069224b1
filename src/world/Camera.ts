import { GConst } from '../core/GConst';
import { type Rect, Stage } from '../engine';

/** The camera looks this many pixels above the player, so that he stands below the middle of the screen. */
const BELOW_MIDDLE = 70;
/** Cells outside the picture, on each side, in which objects are placed already. */
const MARGIN = 2;

const toEven = (size: number) => Math.floor(size) - (Math.floor(size) % 2);

/** Works out which part of the map is on the screen. */
export class Camera {
  /** The part of the map that is on the screen, in pixels of the map. */
  view: Rect = { x: 0, y: 0, width: 0, height: 0 };
  /** The place that the camera last looked at; `NaN` for none. */
  private readonly last = { x: Number.NaN, y: Number.NaN };

  /** Lets the next `look` count as a change, even if it is at the same place. */
  forget(): void {
    this.last.x = Number.NaN;
  }

  /** Takes the new size of the window. */
  resize(): void {
    this.view = { ...this.view, width: toEven(Stage.width), height: toEven(Stage.height) };
    this.forget();
  }

  /** Moves the view to a place without leaving the map. Returns false when it looks there already. */
  look(x: number, y: number, mapWidth: number, mapHeight: number): boolean {
    if (x === this.last.x && y === this.last.y) return false;
    this.last.x = x;
    this.last.y = y;
    const { width, height } = this.view;
    this.view = {
      x: keepOnMap(x - Math.floor(Stage.width / 2), width, mapWidth),
      y: keepOnMap(y - Math.floor(Stage.height / 2) - BELOW_MIDDLE, height, mapHeight),
      width,
      height,
    };
    return true;
  }

  /** The cells in the view, and a margin around them. */
  get cells(): Rect {
    const { x, y, width, height } = this.view;
    const { gridWidth, gridHeight } = GConst;
    const left = Math.floor(x / gridWidth);
    const top = Math.floor(y / gridHeight);
    return {
      x: left - MARGIN,
      y: top - MARGIN,
      width: Math.ceil((x + width) / gridWidth) - left + 2 * MARGIN,
      height: Math.ceil((y + height) / gridHeight) - top + 2 * MARGIN,
    };
  }
}

/** Moves the start of the view so that it stays on the map. A map smaller than the screen is shown in the middle. */
function keepOnMap(start: number, viewSize: number, mapSize: number): number {
  if (mapSize < viewSize) return (mapSize - viewSize) / 2;
  return Math.min(Math.max(start, 0), mapSize - viewSize);
}
