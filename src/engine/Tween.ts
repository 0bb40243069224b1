import { Clock, FrameOrder } from './Clock';
import { guarded } from './guarded';

const { sin, cos, PI } = Math;

function bounceOut(t: number): number {
  const n = 7.5625;
  if (t < 1 / 2.75) return n * t * t;
  if (t < 2 / 2.75) return n * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return n * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return n * (t - 2.625 / 2.75) ** 2 + 0.984375;
}

const BACK = 1.70158;

/** How a value runs from its start (0) to its end (1). */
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
  ease?: EaseName;
  delay?: number;
  /** Beside those that run, instead of in place of them. */
  join?: boolean;
  /** x and y take whole numbers only. */
  wholePixels?: boolean;
  onUpdate?: () => void;
  onEnd?: () => void;
}

type NumberKeys<T> = { [K in keyof T]: T[K] extends number ? K : never }[keyof T];
type TweenTo<T> = { [K in NumberKeys<T>]?: number };

/** What `Tween.to` has begun; it is over when it has come to its end or was stopped. */
export interface Motion {
  readonly over: boolean;
}

interface Run {
  target: Record<string, number>;
  to: [key: string, from: number, by: number][];
  /** End values until the delay is over; the start is read only then. */
  ends: Record<string, number>;
  elapsed: number;
  duration: number;
  started: boolean;
  over: boolean;
  options: TweenOptions;
}

/** Moves numbers of any object over time. A newer tween of an object replaces the older. */
class TweenService {
  private readonly runs = new Map<object, Run[]>();

  constructor() {
    Clock.onFrame(this, this.advance, FrameOrder.tweens);
  }

  to<T extends object>(
    target: T,
    ends: TweenTo<T>,
    milliseconds: number,
    options: TweenOptions = {},
  ): Motion {
    if (!options.join) this.kill(target);
    const run: Run = {
      target: target as Record<string, number>,
      to: [],
      ends: ends as Record<string, number>,
      elapsed: -(options.delay ?? 0),
      duration: milliseconds,
      started: false,
      over: false,
      options,
    };
    const others = this.runs.get(target);
    if (others) others.push(run);
    else this.runs.set(target, [run]);
    return run;
  }

  /** Stops everything that moves the object; no end callback runs. */
  kill(target: object): void {
    for (const run of this.runs.get(target) ?? []) run.over = true;
    this.runs.delete(target);
  }

  isRunning(target: object): boolean {
    return this.runs.has(target);
  }

  private advance(delta: number): void {
    for (const [target, list] of [...this.runs]) {
      for (const run of [...list]) if (!run.over) this.tryToMove(run, delta);
      // What an end callback started stands in a list of its own or behind those that are over.
      const now = this.runs.get(target);
      const left = now?.filter((run) => !run.over);
      if (left?.length) this.runs.set(target, left);
      else this.runs.delete(target);
    }
  }

  /** What is destroyed or can't be moved comes to rest there, and holds up nobody else. */
  private tryToMove(run: Run, delta: number): void {
    try {
      if (run.target.destroyed) run.over = true;
      else this.move(run, delta);
    } catch (error) {
      run.over = true;
      console.error(error);
    }
  }

  private move(run: Run, delta: number): void {
    run.elapsed += delta;
    if (run.elapsed < 0) return;
    if (!run.started) {
      run.started = true;
      run.to = Object.entries(run.ends).map(([key, end]) => [key, run.target[key], end - run.target[key]]);
    }
    const part = run.duration > 0 ? Math.min(run.elapsed / run.duration, 1) : 1;
    const eased = Ease[run.options.ease ?? 'linear'](part);
    for (const [key, from, by] of run.to) {
      const value = part === 1 ? run.ends[key] : from + by * eased;
      run.target[key] = run.options.wholePixels && (key === 'x' || key === 'y') ? Math.trunc(value) : value;
    }
    const { onUpdate, onEnd } = run.options;
    if (onUpdate) guarded(onUpdate);
    if (part < 1 || run.over) return;
    run.over = true;
    if (onEnd) guarded(onEnd);
  }
}

export const Tween = new TweenService();
