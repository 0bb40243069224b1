import { Direction, StateInputType } from '../../core/kinds';
import { ObjectPool } from '../../core/ObjectPool';

/** A request for an action of a figure. The code that receives it gives it back to the pool. */
export class StateInput {
  type: StateInputType | null = StateInputType.idle;
  /** Direction in which the figure turns; −1 if it shouldn't turn. */
  dir: Direction | -1 = -1;
  /** Runs when the animation of the action has ended for the first time. */
  callback: (() => void) | null = null;
  /** Starts the action again even if it is already going on. */
  mustPlay = false;
  /** Whether the figure stops at the last frame. */
  stopEnd = false;
  /** Whether the animation repeats. The state that accepts the request sets it. */
  isRepeat = false;

  static create(
    type = StateInputType.idle,
    dir: Direction | -1 = -1,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): StateInput {
    const request = ObjectPool.createByClass(StateInput);
    request.type = type;
    request.dir = dir;
    request.callback = callback;
    request.mustPlay = mustPlay;
    request.stopEnd = false;
    return request;
  }

  recycle(): void {
    this.type = null;
    this.dir = Direction.bottom;
    this.isRepeat = false;
    this.mustPlay = false;
    this.stopEnd = false;
    this.callback = null;
    ObjectPool.recycle(this);
  }
}
