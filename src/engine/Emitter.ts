/** A handler and the object it is called on; the pair is known once per event type. */
interface Listener {
  owner: object;
  handler: (event: never) => void;
}

export type Handler<T> = (event: T) => void;

/** Lets others listen to an object. Display nodes have the same members. */
export class Emitter {
  /** Absent until somebody listens, so that objects stay light. */
  declare protected _heard?: Map<string, readonly Listener[]>;

  /** Calls `handler` on `owner` at every event of that type. The same pair again changes nothing. */
  listen<T>(type: string, owner: object, handler: Handler<T>): this {
    this._heard ??= new Map();
    const list = this._heard.get(type) ?? [];
    // A new list each time: a dispatch that is under way keeps walking the old one.
    if (!list.some((one) => one.owner === owner && one.handler === handler)) {
      this._heard.set(type, [...list, { owner, handler }]);
    }
    return this;
  }

  unlisten<T>(type: string, owner: object, handler: Handler<T>): this {
    return this.keepListeners(type, (one) => one.owner !== owner || one.handler !== handler);
  }

  /** Drops the listeners of one owner, of one type, or all. */
  unlistenAll(which?: object | string): this {
    if (which === undefined) this._heard = undefined;
    else if (typeof which === 'string') this._heard?.delete(which);
    else
      for (const type of [...(this._heard?.keys() ?? [])])
        this.keepListeners(type, (one) => one.owner !== which);
    return this;
  }

  hasListener(type: string): boolean {
    return this._heard?.has(type) ?? false;
  }

  raise(type: string, event?: unknown): void {
    const list = this._heard?.get(type);
    if (!list) return;
    for (const one of list) {
      // Taken off by an earlier handler of this event.
      if (list !== this._heard?.get(type) && !this._heard?.get(type)?.includes(one)) continue;
      one.handler.call(one.owner, event as never);
    }
  }

  protected keepListeners(type: string, keep: (one: Listener) => boolean): this {
    const left = this._heard?.get(type)?.filter(keep);
    if (left?.length) this._heard?.set(type, left);
    else this._heard?.delete(type);
    return this;
  }
}
