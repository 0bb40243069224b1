import { reportCaught } from '../engine';
import { BaseClass } from './BaseClass';
import { Logger } from './Logger';

declare const carries: unique symbol;

/** The name of an event, with the types of its arguments. Two names with the same text are the same event. */
export type EventName<Args extends unknown[] = []> = string & { readonly [carries]?: Args };

/** Declares an event: `eventName<[level: number]>('level_up')`. */
export function eventName<Args extends unknown[] = []>(name: string): EventName<Args> {
  return name;
}

interface Registration {
  owner: object;
  handler: (...args: never[]) => void;
  /** Arguments that the handler receives before those of the event. */
  bound: readonly unknown[];
}

/**
 * The arguments of an event, as `notify` accepts them: a list of all arguments, or a single argument without a list. A
 * single argument that is a list itself, or may be one, must be wrapped in another list.
 */
type Data<Args extends unknown[]> = Args | (Args extends [infer One] ? Unwrapped<One> : never);
/** An argument that may stand without a list. The second condition excludes types like `unknown`, which may be lists. */
type Unwrapped<One> = One extends readonly unknown[] ? never : never[] extends One ? never : One;

/**
 * The event bus, through which features talk to each other. `notify` calls all handlers of an event before it returns,
 * in the order of their registration. If a handler throws an error, it is reported and the next handler still runs.
 */
export class Observer extends BaseClass {
  /** The handlers by event. A list is never changed but replaced, because `notify` may be walking through it. */
  private readonly registrations = new Map<string, readonly Registration[]>();

  /** Adds a handler, which is called as a method of `owner`. If it is registered already, it moves to the end. */
  register<Args extends unknown[]>(
    name: EventName<Args>,
    owner: object,
    handler: NoInfer<(...args: Args) => void>,
  ): void;
  /** Adds a handler that receives the `bound` arguments before those of the event. */
  register(name: string, owner: object, handler: (...args: never[]) => void, bound: readonly unknown[]): void;
  register(
    name: string,
    owner: object,
    handler: (...args: never[]) => void,
    bound: readonly unknown[] = [],
  ): void {
    this.registrations.set(name, [...this.without(name, owner, handler), { owner, handler, bound }]);
  }

  /** Announces an event. */
  notify<Args extends unknown[]>(name: EventName<Args>, data?: Data<NoInfer<Args>>): void;
  notify(name: string, data?: unknown): void {
    const list = this.registrations.get(name);
    if (!list) return;
    const args = toArguments(data);
    for (const registration of list) {
      // Skip a handler that an earlier handler of this event has just removed.
      const current = this.registrations.get(name);
      if (current !== list && !current?.includes(registration)) continue;
      const { handler, owner, bound } = registration;
      try {
        (handler as (...args: unknown[]) => void).call(owner, ...bound, ...args);
      } catch (error) {
        Logger.error(`a listener of ${name} failed`);
        reportCaught(error);
      }
    }
  }

  /** Removes a handler. */
  off<Args extends unknown[]>(
    name: EventName<Args>,
    owner: object,
    handler: NoInfer<(...args: Args) => void>,
  ): void {
    this.registrations.set(name, this.without(name, owner, handler));
  }

  /** Removes all handlers of an owner. */
  offAllCaller(owner: object): void {
    for (const [name, list] of this.registrations) {
      const left = list.filter((registration) => registration.owner !== owner);
      if (left.length < list.length) this.registrations.set(name, left);
    }
  }

  /** Returns all handlers of an event except the given one. */
  private without(name: string, owner: object, handler: unknown): readonly Registration[] {
    const list = this.registrations.get(name) ?? [];
    return list.filter((registration) => registration.owner !== owner || registration.handler !== handler);
  }
}

/** Returns the arguments of an event. `data` is a list of them, or a single argument. */
function toArguments(data: unknown): unknown[] {
  if (Array.isArray(data)) return data;
  return data === undefined ? [] : [data];
}
