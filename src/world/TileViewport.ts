import type { Rect, Spot } from '../engine';

/** Which tiles the camera sees after a move, as columns and rows. */
interface TileChange {
  /** Tiles that have come into view, the most urgent first. */
  entering: Spot[];
  /** Tiles that were in view already, the most urgent first. */
  kept: Spot[];
  /** Tiles that are no longer in view. */
  leaving: Spot[];
}

const NOWHERE: Rect = { x: 0, y: 0, width: 0, height: 0 };

/** Works out which tiles of the ground the camera sees, and which of them should load first. */
export class TileViewport {
  private columns = 0;
  private rows = 0;
  /** The tiles in view, in columns and rows. */
  private last = NOWHERE;
  /** The change that the last successful call of `isNewRect` has found. */
  change: TileChange = { entering: [], kept: [], leaving: [] };

  /** `size` is the width and height of a tile in pixels. */
  constructor(private readonly size: number) {}

  /** Starts a map of the given size in pixels. No tiles are in view yet. */
  initMapSize(width: number, height: number): void {
    this.columns = Math.ceil(width / this.size);
    this.rows = Math.ceil(height / this.size);
    this.last = NOWHERE;
  }

  /**
   * Takes the part of the map that the camera sees, in pixels. Returns whether other tiles are in view now,
   * and stores them in `change`.
   */
  isNewRect(camera: Rect): boolean {
    const { last } = this;
    const now = this.findTiles(camera);
    if (isSameRect(now, last)) return false;
    const kept = overlap(last, now);
    // The tiles near this point are the most urgent.
    const focus = kept === NOWHERE ? middle(now) : frontEdge(last, now, kept);
    this.last = now;
    this.change = {
      entering: nearestFirst(tilesIn(now, kept), focus),
      kept: nearestFirst(tilesIn(kept), focus),
      leaving: tilesIn(last, kept),
    };
    return true;
  }

  /** The tiles that lie under a part of the map, in columns and rows. */
  private findTiles({ x, y, width, height }: Rect): Rect {
    const { size } = this;
    const left = Math.floor(x / size);
    const top = Math.floor(y / size);
    const columns = Math.ceil((x + width) / size) - left;
    const rows = Math.ceil((y + height) / size) - top;
    return {
      x: Math.min(Math.max(left, 0), this.columns - columns),
      y: Math.min(Math.max(top, 0), this.rows - rows),
      width: columns,
      height: rows,
    };
  }
}

const isSameRect = (a: Rect, b: Rect) =>
  a.x === b.x && a.y === b.y && a.width === b.width && a.height === b.height;

/** The common part of two rectangles; `NOWHERE` when there is none. */
function overlap(a: Rect, b: Rect): Rect {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const width = Math.min(a.x + a.width, b.x + b.width) - x;
  const height = Math.min(a.y + a.height, b.y + b.height) - y;
  return width > 0 && height > 0 ? { x, y, width, height } : NOWHERE;
}

const contains = ({ x, y, width, height }: Rect, column: number, row: number) =>
  column >= x && row >= y && column < x + width && row < y + height;

/** Lists the tiles in a rectangle that don't lie in `without`. There are no tiles left of the map or above it. */
function tilesIn({ x, y, width, height }: Rect, without = NOWHERE): Spot[] {
  const tiles: Spot[] = [];
  for (let row = Math.max(y, 0); row < y + height; row++) {
    for (let column = Math.max(x, 0); column < x + width; column++) {
      if (!contains(without, column, row)) tiles.push({ x: column, y: row });
    }
  }
  return tiles;
}

const middle = ({ x, y, width, height }: Rect): Spot => ({ x: x + width / 2, y: y + height / 2 });

/** The point on the border of `kept` toward which the camera moves: the middle of an edge, or a corner. */
function frontEdge(last: Rect, now: Rect, kept: Rect): Spot {
  // When the left or upper edge hasn't moved, the opposite edge tells the direction.
  const dx = last.x - now.x || last.x + last.width - (now.x + now.width);
  const dy = last.y - now.y || last.y + last.height - (now.y + now.height);
  const { x, y } = middle(kept);
  return { x: x - (Math.sign(dx) * kept.width) / 2, y: y - (Math.sign(dy) * kept.height) / 2 };
}

/** Sorts tiles by the distance of their middle from a point. */
function nearestFirst(tiles: Spot[], { x, y }: Spot): Spot[] {
  const squaredDistance = (tile: Spot) => (tile.x + 0.5 - x) ** 2 + (tile.y + 0.5 - y) ** 2;
  return tiles.sort((a, b) => squaredDistance(a) - squaredDistance(b));
}
