type Pooled = Record<string, unknown>;
type Class<T> = new () => T;

/** Keeps objects that are no longer used, so that new ones needn't be created. Reset an object before you return it. */
export class ObjectPool {
  /** The name of the field that is true while an object is in the pool. */
  static readonly POOLSIGN = '__InPool';

  /** The unused objects, by class. */
  private static readonly pools = new Map<unknown, object[]>();

  /** Takes an unused object of the class from the pool, or creates one. */
  static createByClass<T extends object>(type: Class<T>): T {
    const unused = ObjectPool.pools.get(type)?.pop() as T | undefined;
    if (!unused) return new type();
    (unused as Pooled)[ObjectPool.POOLSIGN] = false;
    return unused;
  }

  /** Another name of `createByClass`. */
  static getItemByClass<T extends object>(type: Class<T>): T {
    return ObjectPool.createByClass(type);
  }

  /** Whether an object is in a pool, and so isn't used now. */
  static isPooled(object: object): boolean {
    return (object as Pooled)[ObjectPool.POOLSIGN] === true;
  }

  /** Returns an object to the pool of its class. */
  static recycle(object: object | null | undefined): void {
    if (object) ObjectPool.recover(object.constructor, object);
  }

  /** Returns an object to the pool of the given class. Does nothing if the object is in a pool already. */
  static recover(type: unknown, object: object): void {
    if ((object as Pooled)[ObjectPool.POOLSIGN]) return;
    (object as Pooled)[ObjectPool.POOLSIGN] = true;
    const pool = ObjectPool.pools.get(type);
    if (pool) pool.push(object);
    else ObjectPool.pools.set(type, [object]);
  }
}
