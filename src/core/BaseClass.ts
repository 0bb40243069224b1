/** Thrown when code creates a second object of a class that may have only one. */
export class SingletonError extends Error {
  constructor(object: object) {
    super(`${object}：单例模式不能重复创建`);
  }
}

/** The one object of each singleton class, by its class. */
const instances = new WeakMap<object, unknown>();

/** Returns the one object of a class that doesn't extend `BaseClass`. The first call creates it. */
export function singleton<T>(type: new () => T): T {
  let instance = instances.get(type) as T | undefined;
  if (instance === undefined) {
    instance = new type();
    instances.set(type, instance);
  }
  return instance;
}

/** Base class of singletons. A class that extends another singleton has an object of its own. */
export class BaseClass {
  /** Returns the one object of the class. The first call creates it from `args`; later calls ignore them. */
  static ins<T, Args extends unknown[]>(this: new (...args: Args) => T, ...args: Args): T {
    let instance = instances.get(this) as T | undefined;
    if (instance === undefined) {
      instance = new this(...args);
      instances.set(this, instance);
    }
    return instance;
  }
}
