import type { DisplayNode, PointerInfo } from '../engine';
import { GConst } from './GConst';
import { type EventName, Observer } from './Observer';
import { TimerManager } from './TimerManager';

/** How often a countdown looks at the clock: often enough never to skip a second. */
const LOOK_MS = 200;

/** Takes back, in one call, everything that was started for one showing of a window or panel. */
export class Scope {
  private ends: (() => void)[] = [];
  /** What timers call. */
  private readonly timed = new Set<(turns: number) => void>();
  /** What stops each countdown, by what shows it. */
  private readonly countdowns = new Map<(left: number) => void, () => void>();

  constructor(private readonly owner: object) {}

  /** Hears an event of the bus. */
  on<Args extends unknown[]>(name: EventName<Args>, handler: (...args: NoInfer<Args>) => void): void {
    Observer.ins().register(name, this.owner, handler);
    this.own(() => Observer.ins().off(name, this.owner, handler));
  }

  /** Hears an event of an object. */
  listen<T = PointerInfo>(
    node: Pick<DisplayNode, 'listen' | 'unlisten'>,
    type: string,
    handler: (event: T) => void,
  ): void {
    node.listen(type, this.owner, handler);
    this.own(() => node.unlisten(type, this.owner, handler));
  }

  /** The handler hears how many turns a call stands for: more than one after a pause of the page. */
  loop(milliseconds: number, handler: (turns: number) => void): void {
    this.timed.add(handler);
    TimerManager.loop(milliseconds, this.owner, handler);
  }

  once(milliseconds: number, handler: () => void): void {
    this.timed.add(handler);
    TimerManager.once(milliseconds, this.owner, handler);
  }

  /** Calls it in the next frame, once however many ask for it until then. */
  soon(handler: () => void): void {
    this.timed.add(handler);
    TimerManager.frameOnce(1, this.owner, handler);
  }

  /**
   * Shows, now and at every change, the seconds left until a time of the server (Unix seconds), and says when it
   * is over. It reads the server's clock each time: a page that slept shows the right rest. A new countdown takes
   * the place of the one with the same `show`.
   */
  countdown(end: number, show: (left: number) => void, over?: () => void): void {
    this.stopCountdown(show);
    let shown = -1;
    const look = () => {
      const left = Math.max(end - GConst.MY_LOGIN_INFO.serverTime, 0);
      if (left === shown) return;
      shown = left;
      if (left === 0) this.stopCountdown(show);
      show.call(this.owner, left);
      if (left === 0) over?.call(this.owner);
    };
    this.countdowns.set(show, () => TimerManager.clear(this.owner, look));
    TimerManager.loop(LOOK_MS, this.owner, look);
    look();
  }

  /** Ends a countdown early; nothing is over then. */
  stopCountdown(show: (left: number) => void): void {
    this.countdowns.get(show)?.();
    this.countdowns.delete(show);
  }

  /** Runs at the release. */
  own(end: () => void): void {
    this.ends.push(end);
  }

  release(): void {
    const { ends } = this;
    this.ends = [];
    for (const handler of this.timed) TimerManager.clear(this.owner, handler);
    this.timed.clear();
    for (const show of [...this.countdowns.keys()]) this.stopCountdown(show);
    for (const end of ends.reverse()) end();
  }
}
