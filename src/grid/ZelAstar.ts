import { AStar, type Cell } from './AStar';
import type { SafeAreas } from './MapGridData';
import { ZelMapUtil } from './ZelMapUtil';

/** The current map's walk grid: what is blocked, and the way from cell to cell. */
export class ZelAstar {
  static readonly WALK = 0;
  static readonly BLOCK = 1;
  /** Walkable; whoever stands there is drawn half transparent. */
  static readonly ALPHA = 2;
  /** The same two, blocked by something that stands there. */
  static readonly D_WALK = 8;
  static readonly D_ALPHA = 9;

  private static initialised = false;
  private static rows: readonly Uint8Array[] = [];
  private static safe = new Set<string>();
  /** What was said of the next map's cells while its grid isn't there; nothing while one is. */
  private static told: [x: number, y: number, blocked: boolean][] | null = null;
  private static readonly worker = new AStar({
    get columns() {
      return ZelAstar.rows[0]?.length ?? 0;
    },
    get rows() {
      return ZelAstar.rows.length;
    },
    isBlock: (x, y) => ZelAstar.isBlockAt(x, y),
  });

  static initGlobal(cellWidth: number, cellHeight: number, limit = 50_000, eightDirections = true): void {
    if (ZelAstar.initialised) return;
    ZelAstar.initialised = true;
    ZelMapUtil.init(cellWidth, cellHeight, ZelAstar.isBlock);
    ZelAstar.worker.init(eightDirections, limit);
  }

  /** The map is left: what is said of cells from now on is about the next one. Questions still get an answer. */
  static leaveMap(): void {
    ZelAstar.told = [];
  }

  static initMapData(rows: readonly Uint8Array[] | null | undefined): void {
    if (!rows || rows.length === 0) return;
    ZelAstar.rows = rows;
    const { told } = ZelAstar;
    ZelAstar.told = null;
    for (const change of told ?? []) ZelAstar.setDynamicBlock(...change);
  }

  static setSafePoints(areas: SafeAreas): void {
    ZelAstar.safe = new Set(areas.keys());
  }

  static isSafePoint(x: number, y: number): boolean {
    return ZelAstar.safe.has(`${x}_${y}`);
  }

  static getPath(from?: Readonly<Cell> | null, to?: Readonly<Cell> | null): Cell[] | null {
    ZelAstar.checkReady();
    return from && to ? ZelAstar.worker.find(from.x, from.y, to.x, to.y) : null;
  }

  /** The cell itself, or the last free one before it; nothing when there is none. */
  static getFree(from: Readonly<Cell>, to: Readonly<Cell>): Cell | null {
    ZelAstar.checkReady();
    return ZelAstar.worker.freeGoal(from.x, from.y, to.x, to.y);
  }

  static isBlock(this: void, { x, y }: Readonly<Cell>): boolean {
    ZelAstar.checkReady();
    return ZelAstar.isBlockAt(x, y);
  }

  /** Whether the cell is ground; what stands there doesn't count. */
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

  /** Something comes to stand on a cell or leaves it. Blocks aren't counted; walls and safe cells stay. */
  static setDynamicBlock(x: number, y: number, blocked: boolean): void {
    ZelAstar.checkReady();
    if (ZelAstar.told) {
      ZelAstar.told.push([x, y, blocked]);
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
