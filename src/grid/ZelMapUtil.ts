import { Direction } from '../core/kinds';
import type { Cell } from './AStar';

/** Offset to the next cell, by `Direction`. */
const OFFSETS = [
  [0, -1],
  [1, -1],
  [1, 0],
  [1, 1],
  [0, 1],
  [-1, 1],
  [-1, 0],
  [-1, -1],
] as const;
/** Angle in degrees, by `Direction`. 0 points right, 90 points down. */
const ANGLES = [270, 315, 0, 45, 90, 135, 180, 225];
const DEGREES_PER_RADIAN = 180 / Math.PI;

/** Converts between cells, pixels, directions and angles, and measures distances. */
export class ZelMapUtil {
  /**
   * Eighths of a turn that are added to a preferred direction in order to try all eight: first the preferred one, then
   * its neighbours on both sides in turn, at last the opposite one.
   */
  static readonly ADD_STEPS = [0, 1, -1, 2, -2, 3, -3, 4] as const;

  /** Width of a cell in pixels; 0 before `init`. */
  private static width = 0;
  /** Height of a cell in pixels. */
  private static height = 0;
  private static isBlock: (cell: Cell) => boolean = () => true;
  /** The object that all conversions return. Each conversion overwrites it, so that none creates a new object. */
  private static readonly result: Cell = { x: 0, y: 0 };

  static init(cellWidth: number, cellHeight: number, isBlock: (cell: Cell) => boolean): void {
    ZelMapUtil.width = cellWidth;
    ZelMapUtil.height = cellHeight;
    ZelMapUtil.isBlock = isBlock;
  }

  static getGridWidth(): number {
    ZelMapUtil.checkReady();
    return ZelMapUtil.width;
  }

  static getGridHeight(): number {
    ZelMapUtil.checkReady();
    return ZelMapUtil.height;
  }

  /** Returns the cell that contains a point of the map in pixels. The next conversion overwrites the result. */
  static toLogicByXY(x: number, y: number): Readonly<Cell> {
    ZelMapUtil.checkReady();
    return ZelMapUtil.setResult(Math.trunc(x / ZelMapUtil.width), Math.trunc(y / ZelMapUtil.height));
  }

  /** Returns the centre of a cell in pixels. The next conversion overwrites the result. */
  static toLocalByXY(x: number, y: number): Readonly<Cell> {
    ZelMapUtil.checkReady();
    const { width, height } = ZelMapUtil;
    return ZelMapUtil.setResult(x * width + width / 2, y * height + height / 2);
  }

  /** Returns the centre of a cell in pixels. The next conversion overwrites the result. */
  static toLocal({ x, y }: Readonly<Cell>): Readonly<Cell> {
    return ZelMapUtil.toLocalByXY(x, y);
  }

  /** Distance in steps. A diagonal step counts as one. */
  static getDistance(a: Readonly<Cell>, b: Readonly<Cell>): number {
    return ZelMapUtil.getDistanceByPos(a.x, a.y, b.x, b.y);
  }

  static getDistanceByPos(x1: number, y1: number, x2: number, y2: number): number {
    return Math.max(Math.abs(x2 - x1), Math.abs(y2 - y1));
  }

  /** Returns the larger of the horizontal and the vertical distance, and whether it is the horizontal one. */
  static getDistanceDirByPos(x1: number, y1: number, x2: number, y2: number): [number, boolean] {
    const horizontal = Math.abs(x2 - x1);
    const vertical = Math.abs(y2 - y1);
    return [Math.max(horizontal, vertical), horizontal > vertical];
  }

  /** Angle of the line from the first point to the second. 0 degrees points right, 90 degrees points down. */
  static getAngle(x1: number, y1: number, x2: number, y2: number, inDegrees = true): number {
    const angle = Math.atan2(y2 - y1, x2 - x1);
    return inDegrees ? angle * DEGREES_PER_RADIAN : angle;
  }

  /** The direction that is nearest to an angle in degrees. */
  static angleToArpgDir(angle: number): Direction {
    const positiveAngle = angle < 0 ? angle + 360 : angle;
    // Angles count from the right, but directions from the top, which is two eighths of a turn earlier.
    const eighth = Math.floor(positiveAngle / 45 + 0.5);
    return eighth >= 6 ? eighth - 6 : eighth + 2;
  }

  static getDirByXY(x1: number, y1: number, x2: number, y2: number): Direction {
    return ZelMapUtil.angleToArpgDir(ZelMapUtil.getAngle(x1, y1, x2, y2));
  }

  static getDirByPoint(a: Readonly<Cell>, b: Readonly<Cell>): Direction {
    return ZelMapUtil.getDirByXY(a.x, a.y, b.x, b.y);
  }

  static getAvatarDir(a: Readonly<Cell> | null | undefined, b: Readonly<Cell> | null | undefined): Direction {
    return a && b ? ZelMapUtil.getDirByPoint(a, b) : Direction.top;
  }

  static dirToAngle(direction: Direction): number {
    return ANGLES[direction] ?? 90;
  }

  /** Returns the cell that is `steps` steps away in a direction. */
  static getPos({ x, y }: Readonly<Cell>, direction: Direction, steps: number): Cell {
    const offset = OFFSETS[direction];
    if (!offset || steps <= 0) return { x, y };
    return { x: x + offset[0] * steps, y: y + offset[1] * steps };
  }

  /**
   * Returns the first free cell that is `steps` steps away, but at most two. Tries the preferred direction first. The
   * cell between must be free, too.
   */
  static getAround(cell: Readonly<Cell>, steps: number, preferred: Direction): Cell | null {
    const reach = Math.min(steps, 2);
    for (const turn of ZelMapUtil.ADD_STEPS) {
      const direction = (preferred + turn + 8) % 8;
      const found = ZelMapUtil.getPos(cell, direction, reach);
      if (ZelMapUtil.isBlock(found)) continue;
      const isWayBlocked = reach === 2 && ZelMapUtil.isBlock(ZelMapUtil.getPos(cell, direction, 1));
      if (isWayBlocked) continue;
      return found;
    }
    return null;
  }

  /**
   * Returns the first free cell that is `steps` steps away. Tries the direction `from` first. With `force` it returns
   * that cell even if it is blocked.
   */
  static getAroundRandPoint(
    cell: Readonly<Cell>,
    steps: number,
    from: Direction = Direction.bottom,
    force = false,
  ): Cell | null {
    const start = from in OFFSETS ? from : Direction.bottom;
    for (const turn of ZelMapUtil.ADD_STEPS) {
      const found = ZelMapUtil.getPos(cell, (start + turn + 8) % 8, steps);
      if (force || !ZelMapUtil.isBlock(found)) return found;
    }
    return null;
  }

  /**
   * Returns the next step toward a target: its cell `p` and its length `t` in cells. The length is 0 and the cell is
   * null if the target is on a neighbouring cell. Returns null if all neighbouring cells are blocked.
   */
  static getAttackPos(from: Readonly<Cell>, target: Readonly<Cell>): { p: Cell | null; t: number } | null {
    const distance = ZelMapUtil.getDistance(from, target);
    if (distance === 1) return { p: null, t: 0 };
    const direction = ZelMapUtil.getDirByPoint(from, target);
    const near = ZelMapUtil.getAround(from, 1, direction);
    if (!near) return null;
    const far = distance > 2 ? ZelMapUtil.getAround(from, 2, direction) : null;
    return far ? { p: far, t: 2 } : { p: near, t: 1 };
  }

  /** Whether two cells are on the same row, column or diagonal. */
  static isInLine(a?: Readonly<Cell> | null, b?: Readonly<Cell> | null): boolean {
    if (!a || !b) return false;
    return a.x === b.x || a.y === b.y || Math.abs(a.x - b.x) === Math.abs(a.y - b.y);
  }

  /** Whether three cells are on one row or column, or follow each other on a diagonal. */
  static is3PInLine(a: Readonly<Cell>, b?: Readonly<Cell> | null, c?: Readonly<Cell> | null): boolean {
    if (!b || !c) return false;
    if ((a.x === b.x && b.x === c.x) || (a.y === b.y && b.y === c.y)) return true;
    const dx = b.x - a.x;
    const dy = b.y - a.y;
    return Math.abs(dx) === 1 && Math.abs(dy) === 1 && c.x - b.x === dx && c.y - b.y === dy;
  }

  /** Whether a point is inside an ellipse. `dx` and `dy` are its distances from the centre. */
  static isInCircle(radiusX: number, radiusY: number, dx: number, dy: number): boolean {
    return (dx / radiusX) ** 2 + (dy / radiusY) ** 2 < 1;
  }

  private static setResult(x: number, y: number): Readonly<Cell> {
    ZelMapUtil.result.x = x;
    ZelMapUtil.result.y = y;
    return ZelMapUtil.result;
  }

  private static checkReady(): void {
    if (ZelMapUtil.width > 0) return;
    throw new Error('[ERROR] [ZelMapUtil] ::: 未初始化。请初始化ZelAstar，才能使用本类的方法');
  }
}
