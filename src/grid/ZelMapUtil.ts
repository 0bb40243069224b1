import { Direction } from '../core/kinds';
import type { Cell } from './AStar';

/** Cell offset and angle of each direction. */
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
const ANGLES = [270, 315, 0, 45, 90, 135, 180, 225];
const DEGREES = 180 / Math.PI;

/** Cells, pixels, directions and distances of the map. */
export class ZelMapUtil {
  /** From a preferred direction on: the one itself, its neighbours in turn, the opposite one last. */
  static readonly ADD_STEPS = [0, 1, -1, 2, -2, 3, -3, 4] as const;

  private static width = 0;
  private static height = 0;
  private static isBlock: (cell: Cell) => boolean = () => true;
  /** What conversions answer; the next one overwrites it, so that none allocates. */
  private static readonly scratch: Cell = { x: 0, y: 0 };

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

  /** The cell that contains a pixel. Copy the answer before you convert again. */
  static toLogicByXY(x: number, y: number): Readonly<Cell> {
    ZelMapUtil.checkReady();
    return ZelMapUtil.answer(Math.trunc(x / ZelMapUtil.width), Math.trunc(y / ZelMapUtil.height));
  }

  /** The pixel centre of a cell. Copy the answer before you convert again. */
  static toLocalByXY(x: number, y: number): Readonly<Cell> {
    ZelMapUtil.checkReady();
    const { width, height } = ZelMapUtil;
    return ZelMapUtil.answer(x * width + width / 2, y * height + height / 2);
  }

  static toLocal({ x, y }: Readonly<Cell>): Readonly<Cell> {
    return ZelMapUtil.toLocalByXY(x, y);
  }

  /** Distance in steps: diagonal ones count like straight ones. */
  static getDistance(a: Readonly<Cell>, b: Readonly<Cell>): number {
    return ZelMapUtil.getDistanceByPos(a.x, a.y, b.x, b.y);
  }

  static getDistanceByPos(x1: number, y1: number, x2: number, y2: number): number {
    return Math.max(Math.abs(x2 - x1), Math.abs(y2 - y1));
  }

  /** The distance, and whether it is the horizontal one. */
  static getDistanceDirByPos(x1: number, y1: number, x2: number, y2: number): [number, boolean] {
    const [across, down] = [Math.abs(x2 - x1), Math.abs(y2 - y1)];
    return [Math.max(across, down), across > down];
  }

  /** Angle from one point to another; 90 degrees points down. */
  static getAngle(x1: number, y1: number, x2: number, y2: number, inDegrees = true): number {
    const angle = Math.atan2(y2 - y1, x2 - x1);
    return inDegrees ? angle * DEGREES : angle;
  }

  static angleToArpgDir(angle: number): Direction {
    const sector = Math.floor((angle < 0 ? angle + 360 : angle) / 45 + 0.5);
    return sector >= 6 ? sector - 6 : sector + 2;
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

  /** The cell some steps away. */
  static getPos({ x, y }: Readonly<Cell>, direction: Direction, steps: number): Cell {
    const offset = OFFSETS[direction];
    if (!offset || steps <= 0) return { x, y };
    return { x: x + offset[0] * steps, y: y + offset[1] * steps };
  }

  /** The first free cell one or two steps around a cell that can be reached from it. */
  static getAround(cell: Readonly<Cell>, steps: number, preferred: Direction): Cell | null {
    const reach = Math.min(steps, 2);
    for (const turn of ZelMapUtil.ADD_STEPS) {
      const direction = (preferred + turn + 8) % 8;
      const found = ZelMapUtil.getPos(cell, direction, reach);
      if (ZelMapUtil.isBlock(found)) continue;
      if (reach === 2 && ZelMapUtil.isBlock(ZelMapUtil.getPos(cell, direction, 1))) continue;
      return found;
    }
    return null;
  }

  /** The first free cell at any distance; `force` takes the first one, free or not. */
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

  /** The step toward a target: its cell and its length; length 0 when the target is next already. */
  static getAttackPos(from: Readonly<Cell>, target: Readonly<Cell>): { p: Cell | null; t: number } | null {
    const distance = ZelMapUtil.getDistance(from, target);
    if (distance === 1) return { p: null, t: 0 };
    const direction = ZelMapUtil.getDirByPoint(from, target);
    const near = ZelMapUtil.getAround(from, 1, direction);
    if (!near) return null;
    const far = distance > 2 ? ZelMapUtil.getAround(from, 2, direction) : null;
    return far ? { p: far, t: 2 } : { p: near, t: 1 };
  }

  /** Both on one row, column or diagonal. */
  static isInLine(a?: Readonly<Cell> | null, b?: Readonly<Cell> | null): boolean {
    if (!a || !b) return false;
    return a.x === b.x || a.y === b.y || Math.abs(a.x - b.x) === Math.abs(a.y - b.y);
  }

  /** Three cells on one row or column, or the same diagonal step twice. */
  static is3PInLine(a: Readonly<Cell>, b?: Readonly<Cell> | null, c?: Readonly<Cell> | null): boolean {
    if (!b || !c) return false;
    if ((a.x === b.x && b.x === c.x) || (a.y === b.y && b.y === c.y)) return true;
    const [dx, dy] = [b.x - a.x, b.y - a.y];
    return Math.abs(dx) === 1 && Math.abs(dy) === 1 && c.x - b.x === dx && c.y - b.y === dy;
  }

  static isInCircle(radiusX: number, radiusY: number, dx: number, dy: number): boolean {
    return (dx / radiusX) ** 2 + (dy / radiusY) ** 2 < 1;
  }

  private static answer(x: number, y: number): Readonly<Cell> {
    ZelMapUtil.scratch.x = x;
    ZelMapUtil.scratch.y = y;
    return ZelMapUtil.scratch;
  }

  private static checkReady(): void {
    if (ZelMapUtil.width > 0) return;
    throw new Error('[ERROR] [ZelMapUtil] ::: 未初始化。请初始化ZelAstar，才能使用本类的方法');
  }
}
