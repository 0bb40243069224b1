import { TimerManager } from '../core/TimerManager';
import type { DisplayNode } from '../engine';

/** How far the ground moves, in pixels. */
const SHAKE_DISTANCE = 5;
/** Number of steps until the ground stands still again. */
const SHAKE_TIMES = 12;
/** Coordinates that the ground gets, one in each frame. After the last one they start again. */
const STEPS = [
  ['y', -SHAKE_DISTANCE],
  ['x', SHAKE_DISTANCE],
  ['y', SHAKE_DISTANCE],
  ['x', -SHAKE_DISTANCE],
] as const;

/** Shakes the ground for a moment. The figures on it don't move. */
export class Shake {
  /** Number of the next step; −1 while the ground doesn't shake. */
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
    this.step++;
    if (this.step <= SHAKE_TIMES) return;
    TimerManager.clear(this, this.move);
    this.ground.position.set(0, 0);
    this.step = -1;
  }
}
