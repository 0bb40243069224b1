import { Clock, FrameOrder } from './Clock';
import { reportCaught, runSafely } from './runSafely';

const { sin, cos, PI } = Math;

function bounceOut(t: number): number {
  const n = 7.5625;
  if (t < 1 / 2.75) return n * t * t;
  if (t < 2 / 2.75) return n * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return n * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return n * (t - 2.625 / 2.75) ** 2 + 0.984375;
}

/** How far `backOut` shoots past the end value before it returns. */
const BACK = 1.70158;

/** Easing functions. Each maps the elapsed share of the time to the share of the way, both from 0 to 1. */
export const Ease = {
  linear: (t: number) => t,
  sineIn: (t: number) => 1 - cos((t * PI) / 2),
  sineOut: (t: number) => sin((t * PI) / 2),
  sineInOut: (t: number) => (1 - cos(PI * t)) / 2,
  cubicIn: (t: number) => t ** 3,
  cubicOut: (t: number) => 1 - (1 - t) ** 3,
  cubicInOut: (t: number) => (t < 0.5 ? 4 * t ** 3 : 1 - (2 - 2 * t) ** 3 / 2),
  expoIn: (t: number) => (t === 0 ? 0 : 2 ** (10 * t - 10)),
  expoOut: (t: number) => (t === 1 ? 1 : 1 - 2 ** (-10 * t)),
  backOut: (t: number) => 1 + (BACK + 1) * (t - 1) ** 3 + BACK * (t - 1) ** 2,
  bounceOut,
  bounceIn: (t: number) => 1 - bounceOut(1 - t),
} as const;

export type EaseName = keyof typeof Ease;

interface TweenOptions {
  /** How the speed changes during the movement; `linear` if left out. */
  ease?: EaseName;
  /** Milliseconds before the object starts to move. */
  delay?: number;
  /** Sets x and y to whole numbers only. */
  wholePixels?: boolean;
  /** Runs after every change. */
  onUpdate?: () => void;
  onEnd?: () => void;
}

type NumberKeys<T> = { [K in keyof T]: T[K] extends number ? K : never }[keyof T];
type EndValues<T> = { [K in NumberKeys<T>]?: number };

/** A movement that `Tween.to` has started. */
export interface Motion {
  /** Whether the movement has ended or was stopped. */
  readonly over: boolean;
}

interface Run {
  target: Record<string, number>;
  ends: Record<string, number>;
  /** Start value and distance of each property. They are read when the delay is over; empty until then. */
  changes: [key: string, start: number, distance: number][];
  /** Milliseconds since the start; negative during the delay. */
  elapsed: number;
  duration: number;
  started: boolean;
  over: boolean;
  options: TweenOptions;
}

/** Changes numeric properties of any object over time. */
class TweenService {
  private readonly runs = new Map<object, Run>();

  constructor() {
    Clock.onFrame(this, this.advance, FrameOrder.tweens);
  }

  /**
   * Moves properties of `target` to the values in `ends`. It replaces a movement of the same target that still runs.
   */
  to<T extends object>(
    target: T,
    ends: EndValues<T>,
    milliseconds: number,
    options: TweenOptions = {},
  ): Motion {
    this.kill(target);
    const run: Run = {
      target: target as Record<string, number>,
      ends: ends as Record<string, number>,
      changes: [],
      elapsed: -(options.delay ?? 0),
      duration: milliseconds,
      started: false,
      over: false,
      options,
    };
    this.runs.set(target, run);
    return run;
  }

  /** Stops the movement of an object, without its `onEnd`. */
  kill(target: object): void {
    const run = this.runs.get(target);
    if (run) run.over = true;
    this.runs.delete(target);
  }

  isRunning(target: object): boolean {
    return this.runs.has(target);
  }

  private advance(delta: number): void {
    for (const run of [...this.runs.values()]) {
      if (!run.over) this.tryToMove(run, delta);
      // A callback may have started another movement of the same target, which stays.
      if (run.over && this.runs.get(run.target) === run) this.runs.delete(run.target);
    }
  }

  /** An object that is destroyed or can't be changed stops moving. The other movements go on. */
  private tryToMove(run: Run, delta: number): void {
    try {
      if (run.target.destroyed) run.over = true;
      else this.move(run, delta);
    } catch (error) {
      run.over = true;
      reportCaught(error);
    }
  }

  private move(run: Run, delta: number): void {
    run.elapsed += delta;
    if (run.elapsed < 0) return;
    if (!run.started) begin(run);
    const { target, ends, duration } = run;
    const { ease = 'linear', wholePixels, onUpdate, onEnd } = run.options;
    const part = duration > 0 ? Math.min(run.elapsed / duration, 1) : 1;
    const eased = Ease[ease](part);
    for (const [key, start, distance] of run.changes) {
      const value = part === 1 ? ends[key] : start + distance * eased;
      const isPosition = key === 'x' || key === 'y';
      target[key] = wholePixels && isPosition ? Math.trunc(value) : value;
    }
    if (onUpdate) runSafely(onUpdate);
    // `onUpdate` may have stopped the movement.
    if (part < 1 || run.over) return;
    run.over = true;
    if (onEnd) runSafely(onEnd);
  }
}

/** Reads the start values when the delay is over. */
function begin(run: Run): void {
  const { target, ends } = run;
  run.started = true;
  run.changes = Object.entries(ends).map(([key, end]) => [key, target[key], end - target[key]]);
}

export const Tween = new TweenService();
