type Pooled = Record<string, unknown>;
type Class<T> = new () => T;

/** Keeps idle objects by class. Owners reset an object before they give it back. */
export class ObjectPool {
  /** The mark that an object carries while it is in a pool. */
  static readonly POOLSIGN = '__InPool';

  private static readonly pools = new Map<unknown, object[]>();

  /** The object given back last, or a new one. */
  static createByClass<T extends object>(type: Class<T>): T {
    const idle = ObjectPool.pools.get(type)?.pop() as T | undefined;
    if (!idle) return new type();
    (idle as Pooled)[ObjectPool.POOLSIGN] = false;
    return idle;
  }

  static getItemByClass<T extends object>(type: Class<T>): T {
    return ObjectPool.createByClass(type);
  }

  static recycle(object: object | null | undefined): void {
    if (object) ObjectPool.recover(object.constructor, object);
  }

  static recover(type: unknown, object: object): void {
    if ((object as Pooled)[ObjectPool.POOLSIGN]) return;
    (object as Pooled)[ObjectPool.POOLSIGN] = true;
    const pool = ObjectPool.pools.get(type);
    if (pool) pool.push(object);
    else ObjectPool.pools.set(type, [object]);
  }
}
