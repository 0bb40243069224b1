import { ObjectPool } from '../core/ObjectPool';
import type { UIMovie } from './UIMovie';

type Class<T extends object = object> = new () => T;

/**
 * Makes every object of the scene and takes it back. Constructors ask `checkOpen`, so that none is made
 * past the pool.
 */
export class PoolAnimation {
  private static readonly open = new Map<unknown, boolean>();
  private static readonly byName = new Map<string, Class>();
  /** Made once and by themselves. */
  private static readonly single = new Set<unknown>();

  /** Makes a class known; classes say so themselves, since each of them needs this one. */
  static register(type: Class, name: string): void {
    PoolAnimation.open.set(type, false);
    PoolAnimation.byName.set(name, type);
  }

  static registerSingle(type: unknown): void {
    PoolAnimation.single.add(type);
  }

  static create<T extends object>(type: Class<T>): T {
    PoolAnimation.open.set(type, true);
    try {
      return ObjectPool.createByClass(type);
    } finally {
      PoolAnimation.open.set(type, false);
    }
  }

  static createUIMovie(): UIMovie {
    const movie = PoolAnimation.create(PoolAnimation.byName.get('UIMovie') as Class<UIMovie>);
    movie.moveTo();
    return movie;
  }

  static recycle(object: object): void {
    ObjectPool.recycle(object);
  }

  /** Refuses an object that is built any other way than by `create`. */
  static checkOpen(object: object): void {
    const type = object.constructor;
    if (PoolAnimation.open.get(type) || PoolAnimation.single.has(type)) return;
    if (PoolAnimation.open.has(type)) throw new Error(`必须通过PoolAnimation创建${type.name}的实例！`);
    throw new Error(`${type.name}不被允许直接实例化，请通过PoolAnimation创建它的继承类的合法实例`);
  }
}
