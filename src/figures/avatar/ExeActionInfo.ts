import { EnumPlayerAction, type MoveType } from '../../core/enums';
import type { Direction } from '../../core/kinds';
import type { Cell } from '../../grid/AStar';

/** Names of actions: those of the game, and link texts that carry others. */
export type ActionName = EnumPlayerAction | '';

/** One thing that the own player does, or one step of somebody. */
export class ExeActionInfo {
  static readonly pools: ExeActionInfo[] = [];

  action: ActionName = '';
  sceneId = 0;
  tx = 0;
  ty = 0;
  targetId = 0;
  skillId = 0;
  moveType: MoveType | 0 = 0;
  dir: Direction = 0;
  /** Ways that are given, not found. */
  pathPoints: readonly Cell[] | null = null;
  /** Milliseconds that a cell takes longer. */
  speedAdd = 0;
  /** Link that takes the player where this way leads, should he not want to walk. */
  jump = '';

  /** One that isn't pooled belongs to whoever made it for good. */
  constructor(private readonly isPooled = false) {}

  /** The last record of the pool is never lent: its giver may still read it. */
  static getNewInfo(): ExeActionInfo {
    const { pools } = ExeActionInfo;
    return (pools.length > 1 && pools.shift()) || new ExeActionInfo(true);
  }

  /** A step to a cell next to the one that somebody stands on, or two away. */
  static step(x: number, y: number, moveType: MoveType, dir: Direction = 0): ExeActionInfo {
    const step = ExeActionInfo.getNewInfo();
    return Object.assign(step, {
      action: EnumPlayerAction.EXECUTE_MOVE_ONCE_MOUSE,
      tx: x,
      ty: y,
      moveType,
      dir,
    });
  }

  get isEmpty(): boolean {
    return this.action === '';
  }

  recyle(): void {
    this.reset();
    if (this.isPooled && !ExeActionInfo.pools.includes(this)) ExeActionInfo.pools.push(this);
  }

  reset(): void {
    this.action = '';
    this.sceneId = this.tx = this.ty = this.targetId = this.skillId = 0;
    this.moveType = this.dir = this.speedAdd = 0;
    this.pathPoints = null;
    this.jump = '';
  }

  equil(other: ExeActionInfo | null): boolean {
    if (!other || this.isEmpty) return false;
    return (['action', 'sceneId', 'tx', 'ty', 'targetId', 'skillId'] as const).every(
      (field) => this[field] === other[field],
    );
  }

  copy(other: ExeActionInfo | null): this {
    if (!other) return this;
    const { action, sceneId, tx, ty, targetId, skillId, moveType, dir, pathPoints, jump } = other;
    return Object.assign(this, {
      action,
      sceneId,
      tx,
      ty,
      targetId,
      skillId,
      moveType,
      dir,
      pathPoints,
      jump,
    });
  }
}
