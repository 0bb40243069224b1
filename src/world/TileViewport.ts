import type { Rect, Spot } from '../engine';

/** Tiles that come into view, stay and leave it. The first two are sorted, most urgent first. */
interface TileChange {
  entering: Spot[];
  kept: Spot[];
  leaving: Spot[];
}

const NOWHERE: Rect = { x: 0, y: 0, width: 0, height: 0 };

/** Works out which tiles lie under the camera. */
export class TileViewport {
  private columns = 0;
  private rows = 0;
  private last = NOWHERE;
  /** What the last new rectangle changed. */
  change: TileChange = { entering: [], kept: [], leaving: [] };

  constructor(private readonly size: number) {}

  initMapSize(width: number, height: number): void {
    this.columns = Math.ceil(width / this.size);
    this.rows = Math.ceil(height / this.size);
    this.last = NOWHERE;
  }

  /** Whether the camera sees other tiles than the last one; `change` says which. */
  isNewRect(camera: Rect): boolean {
    const { last } = this;
    const now = this.tilesUnder(camera);
    if (now.x === last.x && now.y === last.y && now.width === last.width && now.height === last.height)
      return false;
    const kept = overlap(last, now);
    const anchor = kept.width > 0 && kept.height > 0 ? frontEdge(last, now, kept) : middle(now);
    this.last = now;
    this.change = {
      entering: nearestFirst(cells(now, kept), anchor),
      kept: nearestFirst(cells(kept), anchor),
      leaving: cells(last, kept),
    };
    return true;
  }

  private tilesUnder({ x, y, width, height }: Rect): Rect {
    const { size } = this;
    const [left, top] = [Math.floor(x / size), Math.floor(y / size)];
    const across = Math.ceil((x + width) / size) - left;
    const down = Math.ceil((y + height) / size) - top;
    return {
      x: Math.min(Math.max(left, 0), this.columns - across),
      y: Math.min(Math.max(top, 0), this.rows - down),
      width: across,
      height: down,
    };
  }
}

function overlap(a: Rect, b: Rect): Rect {
  const [x, y] = [Math.max(a.x, b.x), Math.max(a.y, b.y)];
  const width = Math.min(a.x + a.width, b.x + b.width) - x;
  const height = Math.min(a.y + a.height, b.y + b.height) - y;
  return width > 0 && height > 0 ? { x, y, width, height } : NOWHERE;
}

const contains = ({ x, y, width, height }: Rect, column: number, row: number) =>
  column >= x && row >= y && column < x + width && row < y + height;

function cells({ x, y, width, height }: Rect, without = NOWHERE): Spot[] {
  const list: Spot[] = [];
  for (let row = Math.max(y, 0); row < y + height; row++)
    for (let column = Math.max(x, 0); column < x + width; column++)
      if (!contains(without, column, row)) list.push({ x: column, y: row });
  return list;
}

const middle = ({ x, y, width, height }: Rect): Spot => ({ x: x + width / 2, y: y + height / 2 });

/** The point of what stays in view that the camera moves toward. */
function frontEdge(last: Rect, now: Rect, kept: Rect): Spot {
  const dx = last.x - now.x || last.x + last.width - (now.x + now.width);
  const dy = last.y - now.y || last.y + last.height - (now.y + now.height);
  const { x, y } = middle(kept);
  return { x: x - (Math.sign(dx) * kept.width) / 2, y: y - (Math.sign(dy) * kept.height) / 2 };
}

function nearestFirst(list: Spot[], { x, y }: Spot): Spot[] {
  const distance = (tile: Spot) => (tile.x + 0.5 - x) ** 2 + (tile.y + 0.5 - y) ** 2;
  return list.sort((a, b) => distance(a) - distance(b));
}
