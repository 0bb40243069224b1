import type { DisplayNode, PointerInfo } from '../engine';
import { type EventName, Observer } from './Observer';
import { TimerManager } from './TimerManager';

/** Takes back, in one call, everything that was started for one showing of a window or panel. */
export class Scope {
  private ends: (() => void)[] = [];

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

  loop(milliseconds: number, handler: () => void): void {
    TimerManager.loop(milliseconds, this.owner, handler);
    this.own(() => TimerManager.clear(this.owner, handler));
  }

  once(milliseconds: number, handler: () => void): void {
    TimerManager.once(milliseconds, this.owner, handler);
    this.own(() => TimerManager.clear(this.owner, handler));
  }

  /** Runs at the release. */
  own(end: () => void): void {
    this.ends.push(end);
  }

  release(): void {
    const { ends } = this;
    this.ends = [];
    for (const end of ends.reverse()) end();
  }
}
