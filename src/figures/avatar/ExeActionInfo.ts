import { EnumPlayerAction, type MoveType } from '../../core/enums';
import type { Direction } from '../../core/kinds';
import type { Cell } from '../../grid/AStar';

/** Name of an action; empty for none. */
export type ActionName = EnumPlayerAction | '';

/** An action of the own player, or a single step of any figure. */
export class ExeActionInfo {
  static readonly pools: ExeActionInfo[] = [];

  action: ActionName = '';
  /** Id of the map on which the action takes place. */
  sceneId = 0;
  /** Column of the cell to which the action leads. */
  tx = 0;
  /** Row of the cell to which the action leads. */
  ty = 0;
  targetId = 0;
  skillId = 0;
  moveType: MoveType | 0 = 0;
  dir: Direction = 0;
  /** The cells to walk along; null when the path must still be found. */
  pathPoints: readonly Cell[] | null = null;
  /** Milliseconds by which each cell takes longer than usual. */
  speedAdd = 0;
  /** A link that takes the player to the same goal at once. He can choose it instead of walking. */
  jump = '';

  /** `isPooled` is false for an object that its owner keeps. Such an object never goes to the pool. */
  constructor(private readonly isPooled = false) {}

  /**
   * Takes an object from the pool. The last one always stays there, because the code that gave it back may
   * still read it.
   */
  static getNewInfo(): ExeActionInfo {
    const { pools } = ExeActionInfo;
    const pooled = pools.length > 1 ? pools.shift() : undefined;
    return pooled ?? new ExeActionInfo(true);
  }

  /** A step to a cell that is one or two cells away from the figure. */
  static step(x: number, y: number, moveType: MoveType, dir: Direction = 0): ExeActionInfo {
    const step = ExeActionInfo.getNewInfo();
    step.action = EnumPlayerAction.EXECUTE_MOVE_ONCE_MOUSE;
    step.tx = x;
    step.ty = y;
    step.moveType = moveType;
    step.dir = dir;
    return step;
  }

  get isEmpty(): boolean {
    return this.action === '';
  }

  /** Empties the object, and gives it back to the pool. */
  recyle(): void {
    this.reset();
    if (this.isPooled && !ExeActionInfo.pools.includes(this)) ExeActionInfo.pools.push(this);
  }

  reset(): void {
    this.action = '';
    this.sceneId = 0;
    this.tx = 0;
    this.ty = 0;
    this.targetId = 0;
    this.skillId = 0;
    this.moveType = 0;
    this.dir = 0;
    this.speedAdd = 0;
    this.pathPoints = null;
    this.jump = '';
  }

  /** Whether another object has the same goal. Two empty ones don't count as equal. */
  equil(other: ExeActionInfo | null): boolean {
    if (!other || this.isEmpty) return false;
    return (['action', 'sceneId', 'tx', 'ty', 'targetId', 'skillId'] as const).every(
      (field) => this[field] === other[field],
    );
  }

  /** Takes over all values of another object except `speedAdd`. */
  copy(other: ExeActionInfo | null): this {
    if (!other) return this;
    this.action = other.action;
    this.sceneId = other.sceneId;
    this.tx = other.tx;
    this.ty = other.ty;
    this.targetId = other.targetId;
    this.skillId = other.skillId;
    this.moveType = other.moveType;
    this.dir = other.dir;
    this.pathPoints = other.pathPoints;
    this.jump = other.jump;
    return this;
  }
}
