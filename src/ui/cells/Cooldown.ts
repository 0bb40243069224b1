import { TimerManager } from '../../core/TimerManager';
import { Clock } from '../../engine';
import type { Picture, TextField } from '../../toolkit';

const STEP_MS = 20;
const SECOND = 1000;

/** What is left in milliseconds, and as a part of the whole; both are 0 at the end. */
type Draw = (left: number, part: number) => void;

/** Counts down by the clock for how long something can't be used, and has it drawn. */
export class Cooldown {
  private endsAt = 0;
  private whole = 0;

  constructor(private readonly draw: Draw) {}

  /** Shades a picture, and writes the whole seconds while at least so many milliseconds are left. */
  static over(shade: Picture, seconds: TextField, counted = SECOND): Cooldown {
    return new Cooldown((left, part) => {
      shade.fillAmount = part;
      seconds.visible = left > 0 && left >= counted;
      seconds.text = seconds.visible ? `${Math.ceil(left / SECOND)}` : '';
    });
  }

  get isRunning(): boolean {
    return this.endsAt > 0;
  }

  start(left: number, whole = left): void {
    if (!(left > 0)) {
      this.stop();
      return;
    }
    this.endsAt = Clock.now + left;
    this.whole = whole;
    TimerManager.loop(STEP_MS, this, this.tick);
    this.tick();
  }

  stop(): void {
    TimerManager.clear(this, this.tick);
    this.endsAt = 0;
    this.draw(0, 0);
  }

  private tick(): void {
    const left = Math.round(this.endsAt - Clock.now);
    if (left > 0) this.draw(left, this.whole > 0 ? Math.min(left / this.whole, 1) : 1);
    else this.stop();
  }
}
