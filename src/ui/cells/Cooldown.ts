import { TimerManager } from '../../core/TimerManager';
import { Clock } from '../../engine';
import type { Picture, TextField } from '../../toolkit';

const UPDATE_MS = 20;
const SECOND = 1000;

/**
 * Draws a cooldown. `left` is the remaining time in milliseconds, and `part` is `left` divided by the whole time. Both
 * are 0 when the cooldown is over.
 */
type Draw = (left: number, part: number) => void;

/** Counts down the time during which a skill or an item can't be used again, and calls `draw` at each step. */
export class Cooldown {
  /** Time at which the cooldown is over; 0 while there is none. */
  private endsAt = 0;
  /** The whole length of the cooldown in milliseconds. */
  private whole = 0;

  constructor(private readonly draw: Draw) {}

  /**
   * Creates a cooldown that covers a picture with a shade and writes the remaining seconds. When fewer than
   * `leastShown` milliseconds are left, the seconds are hidden.
   */
  static over(shade: Picture, seconds: TextField, leastShown = SECOND): Cooldown {
    return new Cooldown((left, part) => {
      shade.fillAmount = part;
      seconds.visible = left > 0 && left >= leastShown;
      seconds.text = seconds.visible ? `${Math.ceil(left / SECOND)}` : '';
    });
  }

  get isRunning(): boolean {
    return this.endsAt > 0;
  }

  /** Starts with `left` milliseconds of a cooldown that lasts `whole` milliseconds in all. */
  start(left: number, whole = left): void {
    // `left` may be NaN, too.
    if (!(left > 0)) {
      this.stop();
      return;
    }
    this.endsAt = Clock.now + left;
    this.whole = whole;
    TimerManager.loop(UPDATE_MS, this, this.update);
    this.update();
  }

  stop(): void {
    TimerManager.clear(this, this.update);
    this.endsAt = 0;
    this.draw(0, 0);
  }

  private update(): void {
    const left = Math.round(this.endsAt - Clock.now);
    if (left > 0) this.draw(left, this.whole > 0 ? Math.min(left / this.whole, 1) : 1);
    else this.stop();
  }
}
