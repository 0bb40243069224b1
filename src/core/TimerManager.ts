import { Clock, FrameOrder } from '../engine';

type TimerHandler = (...args: never[]) => void;

/** Arms a timer, in place of the one with the same owner and handler unless told otherwise. */
type Arm = (
  delay: number,
  owner: object,
  handler: TimerHandler,
  args?: readonly unknown[],
  replace?: boolean,
) => void;

interface Timer {
  owner: object;
  handler: TimerHandler;
  args: readonly unknown[];
  delay: number;
  repeats: boolean;
  inFrames: boolean;
  due: number;
  over: boolean;
}

/**
 * The shared timers, in milliseconds or frames, known by their owner and handler. They fire between frames
 * and go on while the page is hidden. After a long frame or a sleep a repeating timer is called once, not for
 * every turn that it missed; its handler hears, behind the arguments, for how many turns the call stands:
 * whoever counts time takes off that many.
 */
export class TimerManager {
  private static timers = new Map<object, Timer[]>();
  private static later: { owner: object; handler: TimerHandler; args: readonly unknown[] }[] = [];
  private static paused = false;

  /** Number of the current frame. */
  static get frame(): number {
    return Clock.frame;
  }

  static readonly once = TimerManager.kind(false, false);
  static readonly loop = TimerManager.kind(true, false);
  static readonly frameOnce = TimerManager.kind(false, true);
  static readonly frameLoop = TimerManager.kind(true, true);

  /** Calls the handler once, after the code that runs now; several requests in a frame are one. */
  static callLater(owner: object, handler: TimerHandler, args: readonly unknown[] = []): void {
    if (TimerManager.later.some((one) => one.owner === owner && one.handler === handler)) return;
    if (TimerManager.later.length === 0) queueMicrotask(() => TimerManager.runLater());
    TimerManager.later.push({ owner, handler, args });
  }

  static clear(owner: object, handler: TimerHandler): void {
    const list = TimerManager.timers.get(owner);
    if (!list) return;
    for (const timer of list) if (timer.handler === handler) timer.over = true;
    TimerManager.keepRunning(owner, list);
    TimerManager.later = TimerManager.later.filter((one) => one.owner !== owner || one.handler !== handler);
  }

  static clearAll(owner: object): void {
    for (const timer of TimerManager.timers.get(owner) ?? []) timer.over = true;
    TimerManager.timers.delete(owner);
    TimerManager.later = TimerManager.later.filter((one) => one.owner !== owner);
  }

  /** Stops every timer of the client; only a reload follows. */
  static pause(): void {
    TimerManager.paused = true;
  }

  /** Runs the timers that are due; the clock calls it every frame. */
  static advance(): void {
    if (TimerManager.paused) return;
    for (const [owner, list] of [...TimerManager.timers]) {
      for (const timer of list) TimerManager.run(timer);
      const now = TimerManager.timers.get(owner);
      if (now) TimerManager.keepRunning(owner, now);
    }
  }

  private static kind(repeats: boolean, inFrames: boolean): Arm {
    return (delay, owner, handler, args = [], replace = true) =>
      TimerManager.add({ delay, owner, handler, args, repeats, inFrames }, replace);
  }

  private static add(timer: Omit<Timer, 'due' | 'over'>, replace: boolean): void {
    const { owner, handler, inFrames } = timer;
    if (replace) TimerManager.clear(owner, handler);
    // Even without a delay a timer fires in a later frame, never inside the code that asks for it.
    const delay = Math.max(timer.delay, inFrames ? 1 : 0);
    const due = (inFrames ? Clock.frame : Clock.now) + delay;
    const entry: Timer = { ...timer, delay, due, over: false };
    const list = TimerManager.timers.get(owner);
    // A new list: the old one may be under way.
    TimerManager.timers.set(owner, list ? [...list, entry] : [entry]);
  }

  private static run(timer: Timer): void {
    const now = timer.inFrames ? Clock.frame : Clock.now;
    // Clocks add up fractions: half a millisecond early is in time.
    const late = now + (timer.inFrames ? 0 : 0.5) - timer.due;
    if (timer.over || late < 0) return;
    const delay = Math.max(timer.delay, 1);
    const turns = timer.repeats ? Math.floor(late / delay) + 1 : 1;
    if (timer.repeats) timer.due += turns * delay;
    else timer.over = true;
    try {
      const args = timer.repeats ? [...timer.args, turns] : timer.args;
      (timer.handler as (...args: unknown[]) => void).call(timer.owner, ...args);
    } catch (error) {
      console.error(error);
    }
  }

  private static keepRunning(owner: object, list: Timer[]): void {
    const left = list.filter((timer) => !timer.over);
    if (left.length > 0) TimerManager.timers.set(owner, left);
    else TimerManager.timers.delete(owner);
  }

  private static runLater(): void {
    const calls = TimerManager.later;
    TimerManager.later = [];
    if (TimerManager.paused) return;
    for (const { owner, handler, args } of calls) {
      try {
        (handler as (...args: unknown[]) => void).call(owner, ...args);
      } catch (error) {
        console.error(error);
      }
    }
  }
}

Clock.onFrame(TimerManager, TimerManager.advance, FrameOrder.timers);
