import { TimerManager } from '../core/TimerManager';
import type { DisplayNode } from '../engine';

const SHAKE_DISTANCE = 5;
const SHAKE_TIMES = 12;
/** Where the ground is moved to, one step a frame. */
const STEPS = [
  ['y', -SHAKE_DISTANCE],
  ['x', SHAKE_DISTANCE],
  ['y', SHAKE_DISTANCE],
  ['x', -SHAKE_DISTANCE],
] as const;

/** Makes the ground tremble for a moment; those who stand on it don't. */
export class Shake {
  private step = -1;

  constructor(private readonly ground: DisplayNode) {}

  start(): void {
    if (this.step >= 0) return;
    this.step = 0;
    TimerManager.frameLoop(1, this, this.move);
  }

  private move(): void {
    const [axis, value] = STEPS[this.step % STEPS.length];
    this.ground[axis] = value;
    if (++this.step <= SHAKE_TIMES) return;
    TimerManager.clear(this, this.move);
    this.ground.position.set(0, 0);
    this.step = -1;
  }
}
