import type { EventTypes } from './EventTypes';

/** A handler and the object on which it is called. */
interface Listener {
  owner: object;
  handler: (event: never) => void;
}

/** The names of the events that an object of the class `Source` can raise. */
export type NodeEvent<Source> = keyof EventTypes<Source>;

export type Handler<Source, Name extends NodeEvent<Source>> = (event: EventTypes<Source>[Name]) => void;

/** An object that raises events. Display nodes have the same methods. */
export class Emitter {
  /** The listeners by event type; undefined until there is one, so that objects without listeners take less memory. */
  declare protected _listeners?: Map<PropertyKey, readonly Listener[]>;

  /** Calls `handler` on `owner` at every event of a type. The same pair is added only once. */
  listen<Name extends NodeEvent<this>>(type: Name, owner: object, handler: Handler<this, Name>): this {
    this._listeners ??= new Map();
    const listeners = this._listeners.get(type) ?? [];
    const isKnown = listeners.some((listener) => listener.owner === owner && listener.handler === handler);
    // The list is copied, because `raise` may be going through the old one.
    if (!isKnown) this._listeners.set(type, [...listeners, { owner, handler }]);
    return this;
  }

  unlisten<Name extends NodeEvent<this>>(type: Name, owner: object, handler: Handler<this, Name>): this {
    return this.keepListeners(type, (listener) => listener.owner !== owner || listener.handler !== handler);
  }

  /** Removes the listeners of an event type (a string) or of an owner (an object); without an argument, all. */
  unlistenAll(which?: object | NodeEvent<this>): this {
    if (which === undefined) {
      this._listeners = undefined;
    } else if (typeof which === 'string') {
      this._listeners?.delete(which);
    } else {
      const types = [...(this._listeners?.keys() ?? [])];
      for (const type of types) this.keepListeners(type, (listener) => listener.owner !== which);
    }
    return this;
  }

  hasListener(type: NodeEvent<this>): boolean {
    return this._listeners?.has(type) ?? false;
  }

  /**
   * Calls all listeners of an event type, in the order in which they were added. Tests may leave out parts of the event.
   */
  raise<Name extends NodeEvent<this>>(type: Name, event?: Partial<EventTypes<this>[Name]>): void {
    const listeners = this._listeners?.get(type);
    if (!listeners) return;
    for (const listener of listeners) {
      // An earlier listener may have removed this one during the event.
      const current = this._listeners?.get(type);
      if (current !== listeners && !current?.includes(listener)) continue;
      listener.handler.call(listener.owner, event as never);
    }
  }

  /** Removes the listeners of an event type for which `isKept` returns false. Only for the methods above. */
  keepListeners(type: PropertyKey, isKept: (listener: Listener) => boolean): this {
    const kept = this._listeners?.get(type)?.filter(isKept);
    if (kept?.length) this._listeners?.set(type, kept);
    else this._listeners?.delete(type);
    return this;
  }
}
