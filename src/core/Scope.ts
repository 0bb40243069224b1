import type { DisplayNode, Emitter, EventTypes, NodeEvent } from '../engine';
import { GConst } from './GConst';
import { type EventName, Observer } from './Observer';
import { TimerManager } from './TimerManager';

/** Time between two looks at the server's clock. It is short, so that a countdown never skips a second. */
const COUNTDOWN_CHECK_MS = 200;

/**
 * The listeners, timers and countdowns that a window or panel starts while it is open. `release` ends all of them when
 * it hides. All handlers are called as methods of `owner`.
 */
export class Scope {
  /** Functions that `release` calls. */
  private cleanups: (() => void)[] = [];
  /** The handlers of all timers. */
  private readonly timerHandlers = new Set<(turns: number) => void>();
  /** A function that stops each countdown, by the countdown's `show` function. */
  private readonly countdowns = new Map<(left: number) => void, () => void>();

  constructor(private readonly owner: object) {}

  /** Listens to an event of the event bus. */
  on<Args extends unknown[]>(name: EventName<Args>, handler: NoInfer<(...args: Args) => void>): void {
    Observer.ins().register(name, this.owner, handler);
    this.onRelease(() => Observer.ins().off(name, this.owner, handler));
  }

  /** Listens to an event of a display node, such as 'click'. */
  listen<Source extends DisplayNode | Emitter, Name extends NodeEvent<Source>>(
    node: Source,
    type: Name,
    handler: (event: EventTypes<Source>[Name]) => void,
  ): void {
    // `DisplayNode` and `Emitter` have the same methods for listeners.
    const source = node as Emitter;
    source.listen(type as NodeEvent<Emitter>, this.owner, handler as () => void);
    this.onRelease(() => source.unlisten(type as NodeEvent<Emitter>, this.owner, handler as () => void));
  }

  /**
   * Calls the handler again and again. After a pause of the page there is one call, and `turns` says how many calls it
   * stands for.
   */
  loop(milliseconds: number, handler: (turns: number) => void): void {
    this.timerHandlers.add(handler);
    TimerManager.loop(milliseconds, this.owner, handler);
  }

  /** Calls the handler once, after the given time. */
  once(milliseconds: number, handler: () => void): void {
    this.timerHandlers.add(handler);
    TimerManager.once(milliseconds, this.owner, handler);
  }

  /** Calls the handler in the next frame: once, even if this method is called several times until then. */
  inNextFrame(handler: () => void): void {
    this.timerHandlers.add(handler);
    TimerManager.frameOnce(1, this.owner, handler);
  }

  /**
   * Counts down to a time of the server, in Unix seconds. `show` gets the seconds that are left, now and whenever they
   * change; `over` is called at the end. A second countdown with the same `show` replaces the first.
   */
  countdown(end: number, show: (left: number) => void, over?: () => void): void {
    this.stopCountdown(show);
    let shown = -1;
    const update = () => {
      // Read the clock instead of counting the calls: they are missing while the page is asleep.
      const left = Math.max(end - GConst.MY_LOGIN_INFO.serverTime, 0);
      if (left === shown) return;
      shown = left;
      if (left === 0) this.stopCountdown(show);
      show.call(this.owner, left);
      if (left === 0) over?.call(this.owner);
    };
    this.countdowns.set(show, () => TimerManager.clear(this.owner, update));
    TimerManager.loop(COUNTDOWN_CHECK_MS, this.owner, update);
    update();
  }

  /** Stops a countdown early, without calling its `over` function. */
  stopCountdown(show: (left: number) => void): void {
    this.countdowns.get(show)?.();
    this.countdowns.delete(show);
  }

  /** Adds a function that `release` calls once. */
  onRelease(cleanup: () => void): void {
    this.cleanups.push(cleanup);
  }

  /** Ends everything that was started through this scope. The scope can be used again afterwards. */
  release(): void {
    const { cleanups } = this;
    this.cleanups = [];
    for (const handler of this.timerHandlers) TimerManager.clear(this.owner, handler);
    this.timerHandlers.clear();
    for (const show of [...this.countdowns.keys()]) this.stopCountdown(show);
    for (const cleanup of cleanups.reverse()) cleanup();
  }
}
