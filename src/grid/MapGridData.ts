import { GConst } from '../core/GConst';
import type { Cell } from './AStar';

/** The file begins with the number of columns and the number of rows, four bytes each. */
const HEADER_BYTES = 8;
/** Values of cells in a safe area. */
const SAFE_VALUES = new Set([4, 6]);
/** Offsets to the four neighbours. */
const SIDES = [
  [1, 0],
  [0, 1],
  [-1, 0],
  [0, -1],
] as const;

/** The cells of the safe areas, by the key `x_y`. */
export type SafeAreas = Map<string, Cell>;

/** The walk grid of one map, as it was read from the map's file. */
export class MapGridData {
  /** Number of columns. */
  col = 0;
  /** Number of rows. */
  row = 0;
  /** Width in pixels. */
  width = 0;
  /** Height in pixels. */
  height = 0;
  /** Values of the cells, by row and column. `ZelAstar` changes them while figures stand on the cells. */
  data: Uint8Array[] = [];
  safeAreas: SafeAreas = new Map();

  /** Reads a map's file. A broken file gives an empty grid. */
  readByte(buffer: ArrayBuffer): void {
    this.reset();
    if (buffer.byteLength < HEADER_BYTES) return;
    const header = new DataView(buffer);
    const columns = header.getUint32(0, true);
    const rows = header.getUint32(4, true);
    if (columns === 0) return;
    const cells = new Uint8Array(buffer, HEADER_BYTES);
    this.col = columns;
    this.row = rows;
    this.width = columns * GConst.gridWidth;
    this.height = rows * GConst.gridHeight;
    // The file may have fewer rows than its header says.
    for (let y = 0; y < rows && y * columns < cells.length; y++) {
      const row = cells.slice(y * columns, (y + 1) * columns);
      this.data.push(row);
      for (const [x, value] of row.entries()) {
        if (SAFE_VALUES.has(value)) this.safeAreas.set(`${x}_${y}`, { x, y });
      }
    }
  }

  /** Returns the safe cells that have a neighbour outside the safe area. */
  getSafeBorders(areas: SafeAreas): Cell[] {
    return [...areas.values()].filter(({ x, y }) =>
      SIDES.some(([dx, dy]) => !areas.has(`${x + dx}_${y + dy}`)),
    );
  }

  reset(): void {
    this.col = 0;
    this.row = 0;
    this.width = 0;
    this.height = 0;
    this.data = [];
    this.safeAreas = new Map();
  }
}
