import { AStar, type Cell } from './AStar';
import type { SafeAreas } from './MapGridData';
import { ZelMapUtil } from './ZelMapUtil';

/** The walk grid of the current map: which cells are blocked, and the way from one cell to another. */
export class ZelAstar {
  // Values of cells. Other values are walkable, too, and never change.
  static readonly WALK = 0;
  static readonly BLOCK = 1;
  /** Walkable. A figure on the cell is drawn half transparent. */
  static readonly ALPHA = 2;
  /** A `WALK` cell that is blocked because a figure stands on it. */
  static readonly D_WALK = 8;
  /** An `ALPHA` cell that is blocked because a figure stands on it. */
  static readonly D_ALPHA = 9;

  private static initialised = false;
  /** Values of the cells, by row and column. */
  private static rows: readonly Uint8Array[] = [];
  /** Keys of the safe cells, `x_y`. */
  private static safe = new Set<string>();
  /** Changes that arrived while the next map's grid was still loading; null when the grid is loaded. */
  private static earlyChanges: [x: number, y: number, blocked: boolean][] | null = null;
  private static readonly pathFinder = new AStar({
    get columns() {
      return ZelAstar.rows[0]?.length ?? 0;
    },
    get rows() {
      return ZelAstar.rows.length;
    },
    isBlock: (x, y) => ZelAstar.isBlockAt(x, y),
  });

  /**
   * Sets the size of a cell in pixels. Only the first call counts. `limit` is the number of cells after which a
   * search gives up.
   */
  static initGlobal(cellWidth: number, cellHeight: number, limit = 50_000, eightDirections = true): void {
    if (ZelAstar.initialised) return;
    ZelAstar.initialised = true;
    ZelMapUtil.init(cellWidth, cellHeight, ZelAstar.isBlock);
    ZelAstar.pathFinder.init(eightDirections, limit);
  }

  /**
   * The player leaves the map: changes from now on belong to the next map. Questions are still answered from the old
   * grid.
   */
  static leaveMap(): void {
    ZelAstar.earlyChanges = [];
  }

  static initMapData(rows: readonly Uint8Array[] | null | undefined): void {
    if (!rows || rows.length === 0) return;
    ZelAstar.rows = rows;
    const { earlyChanges } = ZelAstar;
    ZelAstar.earlyChanges = null;
    for (const change of earlyChanges ?? []) ZelAstar.setDynamicBlock(...change);
  }

  static setSafePoints(areas: SafeAreas): void {
    ZelAstar.safe = new Set(areas.keys());
  }

  static isSafePoint(x: number, y: number): boolean {
    return ZelAstar.safe.has(`${x}_${y}`);
  }

  /** Returns the cells of the way without the start, or null if no way exists. */
  static getPath(from?: Readonly<Cell> | null, to?: Readonly<Cell> | null): Cell[] | null {
    ZelAstar.checkReady();
    return from && to ? ZelAstar.pathFinder.find(from.x, from.y, to.x, to.y) : null;
  }

  /**
   * Returns the cell `to`, or if it is blocked, the first free cell on the straight line from it to `from`. Null if
   * there is none.
   */
  static getFree(from: Readonly<Cell>, to: Readonly<Cell>): Cell | null {
    ZelAstar.checkReady();
    return ZelAstar.pathFinder.findFreeCell(from.x, from.y, to.x, to.y);
  }

  static isBlock(this: void, { x, y }: Readonly<Cell>): boolean {
    ZelAstar.checkReady();
    return ZelAstar.isBlockAt(x, y);
  }

  /** Whether the ground of a cell is walkable. Figures that stand there don't count. */
  static isOnHookMonsterPoint({ x, y }: Readonly<Cell>): boolean {
    ZelAstar.checkReady();
    const value = ZelAstar.rows[y]?.[x];
    return value !== undefined && value !== ZelAstar.BLOCK;
  }

  static isAlpha({ x, y }: Readonly<Cell>): boolean {
    ZelAstar.checkReady();
    if (ZelAstar.rows.length === 0) return true;
    const value = ZelAstar.rows[y]?.[x];
    return value === ZelAstar.ALPHA || value === ZelAstar.D_ALPHA;
  }

  /**
   * Blocks a cell because a figure stands on it, or frees it. Figures on a cell aren't counted: the first one that
   * leaves frees the cell. Walls and safe cells don't change.
   */
  static setDynamicBlock(x: number, y: number, blocked: boolean): void {
    ZelAstar.checkReady();
    if (ZelAstar.earlyChanges) {
      ZelAstar.earlyChanges.push([x, y, blocked]);
      return;
    }
    const row = ZelAstar.rows[y];
    const value = row?.[x];
    if (value === ZelAstar.WALK || value === ZelAstar.D_WALK)
      row[x] = blocked ? ZelAstar.D_WALK : ZelAstar.WALK;
    if (value === ZelAstar.ALPHA || value === ZelAstar.D_ALPHA)
      row[x] = blocked ? ZelAstar.D_ALPHA : ZelAstar.ALPHA;
  }

  private static isBlockAt(x: number, y: number): boolean {
    const value = ZelAstar.rows[y]?.[x];
    return (
      value === undefined ||
      value === ZelAstar.BLOCK ||
      value === ZelAstar.D_WALK ||
      value === ZelAstar.D_ALPHA
    );
  }

  private static checkReady(): void {
    if (ZelAstar.initialised) return;
    throw new Error(
      '[ERROR] [ZelRectAstar] :: 未进行地图基本参数的初始化，请先调用初始化 InitGlobal(...params)',
    );
  }
}
