import { Clock, FrameOrder, reportCaught } from '../engine';

type TimerHandler = (...args: never[]) => void;

/**
 * Starts a timer that calls `handler` as a method of `owner`. It replaces the timer with the same owner and handler,
 * unless `replace` is false.
 */
type StartTimer = (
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
  /** Time until the next call: in frames if `inFrames` is true, otherwise in milliseconds. */
  delay: number;
  repeats: boolean;
  inFrames: boolean;
  /** The time or frame number of the next call. */
  due: number;
  /** Whether the timer has ended or was stopped. It is removed from its list a little later. */
  isOver: boolean;
}

/** A call that waits for the end of the code that runs now. */
interface LaterCall {
  owner: object;
  handler: TimerHandler;
  args: readonly unknown[];
}

/** A timer runs up to this much too early, because the clock's sums aren't exact. */
const ROUNDING_MS = 0.5;

/**
 * All timers of the client. A timer is known by its owner and handler. Timers run at the beginning of a frame, also
 * while the page is hidden.
 *
 * After a long pause, a repeating timer is called once and not for each call that it has missed. After its own
 * arguments, the handler gets the number of calls that this one stands for. A handler that counts seconds must subtract
 * that number.
 */
export class TimerManager {
  /**
   * The timers of each owner. A list is replaced when a timer is added, because `advance` may be walking through it.
   */
  private static timers = new Map<object, Timer[]>();
  private static laterCalls: LaterCall[] = [];
  private static isPaused = false;

  /** The number of the current frame. */
  static get frame(): number {
    return Clock.frame;
  }

  /** Calls the handler once, after some milliseconds. */
  static readonly once = TimerManager.makeStart({ repeats: false, inFrames: false });
  /** Calls the handler again and again, with some milliseconds in between. */
  static readonly loop = TimerManager.makeStart({ repeats: true, inFrames: false });
  /** Calls the handler once, after some frames. */
  static readonly frameOnce = TimerManager.makeStart({ repeats: false, inFrames: true });
  /** Calls the handler again and again, with some frames in between. */
  static readonly frameLoop = TimerManager.makeStart({ repeats: true, inFrames: true });

  /**
   * Calls the handler once, within some milliseconds. A further call doesn't restart the wait, and only replaces the
   * arguments. Use it for events that may arrive without a pause: with `once`, they would delay the handler for ever.
   */
  static onceWithin(
    delay: number,
    owner: object,
    handler: TimerHandler,
    args: readonly unknown[] = [],
  ): void {
    const list = TimerManager.timers.get(owner) ?? [];
    const waiting = list.find((timer) => timer.handler === handler && !timer.isOver);
    if (waiting) waiting.args = args;
    else TimerManager.once(delay, owner, handler, args);
  }

  /**
   * Calls the handler when the code that runs now has ended: once, even if it is requested several times until then.
   */
  static callLater(owner: object, handler: TimerHandler, args: readonly unknown[] = []): void {
    const { laterCalls } = TimerManager;
    if (laterCalls.some((call) => call.owner === owner && call.handler === handler)) return;
    if (laterCalls.length === 0) queueMicrotask(() => TimerManager.runLaterCalls());
    laterCalls.push({ owner, handler, args });
  }

  /** Stops the timers and the waiting call of an owner and handler. */
  static clear(owner: object, handler: TimerHandler): void {
    TimerManager.laterCalls = TimerManager.laterCalls.filter(
      (call) => call.owner !== owner || call.handler !== handler,
    );
    const list = TimerManager.timers.get(owner);
    if (!list) return;
    for (const timer of list) {
      if (timer.handler === handler) timer.isOver = true;
    }
    TimerManager.removeEnded(owner, list);
  }

  /** Stops all timers and waiting calls of an owner. */
  static clearAll(owner: object): void {
    for (const timer of TimerManager.timers.get(owner) ?? []) timer.isOver = true;
    TimerManager.timers.delete(owner);
    TimerManager.laterCalls = TimerManager.laterCalls.filter((call) => call.owner !== owner);
  }

  /** Stops all timers of the client for good. The page must be reloaded afterwards. */
  static pause(): void {
    TimerManager.isPaused = true;
  }

  /** Calls the handlers of all timers that are due. The clock calls this in every frame. */
  static advance(): void {
    if (TimerManager.isPaused) return;
    for (const [owner, list] of [...TimerManager.timers]) {
      for (const timer of list) TimerManager.runIfDue(timer);
      // The handlers may have added timers, and so replaced the list.
      const current = TimerManager.timers.get(owner);
      if (current) TimerManager.removeEnded(owner, current);
    }
  }

  private static makeStart({ repeats, inFrames }: Pick<Timer, 'repeats' | 'inFrames'>): StartTimer {
    return (delay, owner, handler, args = [], replace = true) => {
      if (replace) TimerManager.clear(owner, handler);
      TimerManager.add({ delay, owner, handler, args, repeats, inFrames });
    };
  }

  private static add(timer: Omit<Timer, 'due' | 'isOver'>): void {
    const { owner, inFrames } = timer;
    // A delay of 0 frames would call the handler in the current frame.
    const delay = Math.max(timer.delay, inFrames ? 1 : 0);
    const now = inFrames ? Clock.frame : Clock.now;
    const entry: Timer = { ...timer, delay, due: now + delay, isOver: false };
    const list = TimerManager.timers.get(owner);
    TimerManager.timers.set(owner, list ? [...list, entry] : [entry]);
  }

  private static runIfDue(timer: Timer): void {
    if (timer.isOver) return;
    const now = timer.inFrames ? Clock.frame : Clock.now + ROUNDING_MS;
    const late = now - timer.due;
    if (late < 0) return;
    if (!timer.repeats) {
      timer.isOver = true;
      callSafely(timer, timer.args);
      return;
    }
    const delay = Math.max(timer.delay, 1);
    const turns = Math.floor(late / delay) + 1;
    timer.due += turns * delay;
    callSafely(timer, [...timer.args, turns]);
  }

  private static removeEnded(owner: object, list: Timer[]): void {
    const left = list.filter((timer) => !timer.isOver);
    if (left.length > 0) TimerManager.timers.set(owner, left);
    else TimerManager.timers.delete(owner);
  }

  private static runLaterCalls(): void {
    const calls = TimerManager.laterCalls;
    TimerManager.laterCalls = [];
    if (TimerManager.isPaused) return;
    for (const call of calls) callSafely(call, call.args);
  }
}

/** Calls a handler. An error is reported, so that the other timers still run. */
function callSafely({ owner, handler }: LaterCall | Timer, args: readonly unknown[]): void {
  try {
    (handler as (...args: unknown[]) => void).call(owner, ...args);
  } catch (error) {
    reportCaught(error);
  }
}

Clock.onFrame(TimerManager, TimerManager.advance, FrameOrder.timers);
