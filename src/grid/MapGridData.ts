import { GConst } from '../core/GConst';
import type { Cell } from './AStar';

const HEADER_BYTES = 8;
const SAFE_VALUES = new Set([4, 6]);
const SIDES = [
  [1, 0],
  [0, 1],
  [-1, 0],
  [0, -1],
] as const;

/** Cells by the text `x_y`. */
export type SafeAreas = Map<string, Cell>;

/** The walk grid of one map as its file holds it. */
export class MapGridData {
  col = 0;
  row = 0;
  /** Size in pixels. */
  width = 0;
  height = 0;
  /** Cell values by row and column; the running game writes its blocks in here. */
  data: Uint8Array[] = [];
  safeAreas: SafeAreas = new Map();

  readByte(buffer: ArrayBuffer): void {
    this.reset();
    if (buffer.byteLength < HEADER_BYTES) return;
    const header = new DataView(buffer);
    const [columns, rows] = [header.getUint32(0, true), header.getUint32(4, true)];
    if (columns === 0) return;
    const cells = new Uint8Array(buffer, HEADER_BYTES);
    this.col = columns;
    this.row = rows;
    this.width = columns * GConst.gridWidth;
    this.height = rows * GConst.gridHeight;
    // A file that ends early has no further rows, whatever its header says.
    for (let y = 0; y < rows && y * columns < cells.length; y++) {
      const row = cells.slice(y * columns, (y + 1) * columns);
      this.data.push(row);
      for (const [x, value] of row.entries())
        if (SAFE_VALUES.has(value)) this.safeAreas.set(`${x}_${y}`, { x, y });
    }
  }

  /** Safe cells with a neighbour that isn't. */
  getSafeBorders(areas: SafeAreas): Cell[] {
    return [...areas.values()].filter(({ x, y }) =>
      SIDES.some(([dx, dy]) => !areas.has(`${x + dx}_${y + dy}`)),
    );
  }

  reset(): void {
    this.col = this.row = this.width = this.height = 0;
    this.data = [];
    this.safeAreas = new Map();
  }
}
