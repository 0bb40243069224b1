import { Direction, StateInputType } from '../../core/kinds';
import { ObjectPool } from '../../core/ObjectPool';

/** Asks a figure for an action. Whoever gets it gives it back to the pool. */
export class StateInput {
  type: StateInputType | null = StateInputType.idle;
  /** −1 keeps the facing. */
  dir: Direction | -1 = -1;
  /** Runs once, when the action's first pass is over. */
  callback: (() => void) | null = null;
  /** Starts the action anew even while it goes on. */
  mustPlay = false;
  /** Holds the last frame. */
  stopEnd = false;
  isRepeat = false;

  static create(
    type = StateInputType.idle,
    dir: Direction | -1 = -1,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): StateInput {
    const request = ObjectPool.createByClass(StateInput);
    return Object.assign(request, { type, dir, callback, mustPlay, stopEnd: false });
  }

  recycle(): void {
    this.type = null;
    this.dir = Direction.bottom;
    this.isRepeat = this.mustPlay = this.stopEnd = false;
    this.callback = null;
    ObjectPool.recycle(this);
  }
}
