/** Walks keyed tables: whole-number keys in rising order first, then the others as they were added. */
export class DictUtil {
  static getKeysCount(table: object): number {
    return Object.keys(table).length;
  }

  static keys(table: object): string[] {
    return Object.keys(table);
  }

  static values<T>(table: Record<string | number, T>): T[] {
    return Object.values(table);
  }
}
