import { BaseClass } from './BaseClass';
import { Logger } from './Logger';

declare const carries: unique symbol;

/** The name of an event, which knows what the event carries. Equal texts are one event. */
export type EventName<Args extends unknown[] = []> = string & { readonly [carries]?: Args };

export function eventName<Args extends unknown[] = []>(name: string): EventName<Args> {
  return name;
}

interface Registration {
  owner: object;
  handler: (...args: never[]) => void;
  bound: readonly unknown[];
}

/** What `notify` takes: the list of arguments, or the one there is. */
type Data<Args extends unknown[]> =
  Args | (Args extends [infer One] ? (One extends readonly unknown[] ? never : One) : never);

/**
 * The one event bus. A notification calls its handlers at once and in the order of their registration; one
 * that fails is logged and costs the others nothing.
 */
export class Observer extends BaseClass {
  private readonly registrations = new Map<string, readonly Registration[]>();

  /** Registers a handler; the same owner and handler again moves to the end. */
  register<Args extends unknown[]>(
    name: EventName<Args>,
    owner: object,
    handler: (...args: NoInfer<Args>) => void,
  ): void;
  /** With bound arguments: they come before those of the event. */
  register(name: string, owner: object, handler: (...args: never[]) => void, bound: readonly unknown[]): void;
  register(
    name: string,
    owner: object,
    handler: (...args: never[]) => void,
    bound: readonly unknown[] = [],
  ): void {
    this.registrations.set(name, [...this.without(name, owner, handler), { owner, handler, bound }]);
  }

  notify<Args extends unknown[]>(name: EventName<Args>, data?: Data<NoInfer<Args>>): void;
  notify(name: string, data?: unknown): void {
    const list = this.registrations.get(name);
    if (!list) return;
    const args = Array.isArray(data) ? data : data === undefined ? [] : [data];
    for (const one of list) {
      // Taken off by an earlier handler of this notification.
      const now = this.registrations.get(name);
      if (now !== list && !now?.includes(one)) continue;
      try {
        (one.handler as (...args: unknown[]) => void).call(one.owner, ...one.bound, ...args);
      } catch (error) {
        Logger.error(`a listener of ${name} failed`, error);
      }
    }
  }

  off<Args extends unknown[]>(
    name: EventName<Args>,
    owner: object,
    handler: (...args: NoInfer<Args>) => void,
  ): void {
    this.registrations.set(name, this.without(name, owner, handler));
  }

  offAllCaller(owner: object): void {
    for (const [name, list] of this.registrations) {
      if (list.some((one) => one.owner === owner)) {
        this.registrations.set(
          name,
          list.filter((one) => one.owner !== owner),
        );
      }
    }
  }

  private without(name: string, owner: object, handler: unknown): readonly Registration[] {
    const list = this.registrations.get(name) ?? [];
    return list.filter((one) => one.owner !== owner || one.handler !== handler);
  }
}
