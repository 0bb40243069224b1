import { GConst } from '../core/GConst';
import { type Rect, Stage } from '../engine';

/** The player stands this far below the middle of the screen. */
const BELOW_MIDDLE = 70;
/** Cells around the picture in which things are placed already. */
const MARGIN = 2;

const even = (size: number) => Math.floor(size) - (Math.floor(size) % 2);

/** What part of the map is seen. */
export class Camera {
  /** In map pixels. */
  view: Rect = { x: 0, y: 0, width: 0, height: 0 };
  private readonly last = { x: Number.NaN, y: Number.NaN };

  /** The next look counts as a new one. */
  forget(): void {
    this.last.x = Number.NaN;
  }

  resize(): void {
    this.view = { ...this.view, width: even(Stage.width), height: even(Stage.height) };
    this.forget();
  }

  /** Looks at a place, as far as the map goes. @returns false when it looks there already. */
  look(x: number, y: number, mapWidth: number, mapHeight: number): boolean {
    if (x === this.last.x && y === this.last.y) return false;
    Object.assign(this.last, { x, y });
    const { width, height } = this.view;
    this.view = {
      x: along(x - Math.floor(Stage.width / 2), width, mapWidth),
      y: along(y - Math.floor(Stage.height / 2) - BELOW_MIDDLE, height, mapHeight),
      width,
      height,
    };
    return true;
  }

  /** What is seen and a little more, in cells. */
  get cells(): Rect {
    const { x, y, width, height } = this.view;
    const { gridWidth: across, gridHeight: down } = GConst;
    const [left, top] = [Math.floor(x / across), Math.floor(y / down)];
    return {
      x: left - MARGIN,
      y: top - MARGIN,
      width: Math.ceil((x + width) / across) - left + 2 * MARGIN,
      height: Math.ceil((y + height) / down) - top + 2 * MARGIN,
    };
  }
}

/** Where the picture begins: within the map, or around one that is smaller than the screen. */
function along(start: number, size: number, whole: number): number {
  return whole < size ? (whole - size) / 2 : Math.min(Math.max(start, 0), whole - size);
}
