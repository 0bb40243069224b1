import { TimerManager } from '../core/TimerManager';
import { Tween } from '../engine';
import type { TextField, UiObject } from '../toolkit';

/** How fast a name runs, how long it rests at either end, and whether one that fits begins at the left. */
interface Pace {
  msAPixel: number;
  pauseMs: number;
  isLeft?: boolean;
}

/** A name that fits stands in the middle of its frame unless told otherwise; a longer one runs to its end and back. */
export class SwingingName {
  private isMoving = false;

  constructor(
    private readonly name: TextField,
    private readonly frame: UiObject,
    private readonly pace: Pace,
  ) {}

  /** A name that shows already runs on. */
  show(text: string, color?: string): void {
    const { name } = this;
    if (color !== undefined) name.color = color;
    if (name.text !== text) {
      this.stop();
      name.text = text;
      name.x = 0;
    }
    this.swing();
  }

  stop(): void {
    Tween.kill(this.name);
    TimerManager.clearAll(this);
    this.isMoving = false;
  }

  private swing(): void {
    const { name, frame, pace } = this;
    const overflow = name.textWidth - frame.width;
    if (overflow <= 0) {
      this.stop();
      name.x = pace.isLeft ? 0 : Math.floor(-overflow / 2);
      return;
    }
    if (this.isMoving) return;
    this.isMoving = true;
    const x = name.x < 0 ? 0 : -Math.floor(overflow);
    const rest = () => TimerManager.once(pace.pauseMs, this, this.swingBack);
    Tween.to(name, { x }, Math.floor(pace.msAPixel * overflow), { wholePixels: true, onEnd: rest });
  }

  private swingBack(): void {
    this.isMoving = false;
    this.swing();
  }
}
