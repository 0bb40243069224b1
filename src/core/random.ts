export class RandomUtils {
  /** A whole number between the two, both included, in either order. */
  static randint(a: number, b: number): number {
    const low = Math.min(Math.floor(a), Math.floor(b));
    const high = Math.max(Math.floor(a), Math.floor(b));
    return low + Math.floor(Math.random() * (high - low + 1));
  }
}

export class ArrayUtils {
  static randomItem<T>(list: readonly T[]): T | undefined {
    return list[RandomUtils.randint(0, list.length - 1)];
  }
}
