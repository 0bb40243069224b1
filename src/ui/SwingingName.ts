import { TimerManager } from '../core/TimerManager';
import { Tween } from '../engine';
import type { TextField, UiObject } from '../toolkit';

interface Pace {
  /** Milliseconds for each pixel that the name moves. */
  msAPixel: number;
  /** How long the name rests at either end. */
  pauseMs: number;
  /** Whether a name that fits into its frame stands at the left edge instead of the middle. */
  isLeft?: boolean;
}

/** A name that scrolls to its end and back when it is longer than its frame. */
export class SwingingName {
  private isMoving = false;

  constructor(
    private readonly name: TextField,
    private readonly frame: UiObject,
    private readonly pace: Pace,
  ) {}

  /** Shows a name. If the same name is already shown, its movement continues. */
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

  /** Moves the name to its other end, or puts it into its place if it fits into the frame. */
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
    const pause = () => TimerManager.once(pace.pauseMs, this, this.swingBack);
    Tween.to(name, { x }, Math.floor(pace.msAPixel * overflow), { wholePixels: true, onEnd: pause });
  }

  private swingBack(): void {
    this.isMoving = false;
    this.swing();
  }
}
