/** Raised when a class that allows one object is built a second time. */
export class SingletonError extends Error {
  constructor(object: object) {
    super(`${object}：单例模式不能重复创建`);
  }
}

const instances = new WeakMap<object, unknown>();

/** The one object of a class, built when it is first asked for. */
export function single<T>(type: new () => T): T {
  let instance = instances.get(type) as T | undefined;
  if (instance === undefined) {
    instance = new type();
    instances.set(type, instance);
  }
  return instance;
}

/**
 * Base of the singletons: `ins()` builds the one object of a class when it is first asked for.
 * A class derived from another singleton has its own.
 */
export class BaseClass {
  static ins<T, Args extends unknown[]>(this: new (...args: Args) => T, ...args: Args): T {
    let instance = instances.get(this) as T | undefined;
    if (instance === undefined) {
      instance = new this(...args);
      instances.set(this, instance);
    }
    return instance;
  }
}
