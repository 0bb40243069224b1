/**
 * Texts kept between runs. A full or forbidden store is said in the log and otherwise passes for one that
 * forgets at the end of the run.
 */
class StorageService {
  private readonly memory = new Map<string, string>();

  get(key: string): string | null {
    const kept = this.memory.get(key);
    if (kept !== undefined) return kept;
    try {
      return globalThis.localStorage?.getItem(key) ?? null;
    } catch {
      return null;
    }
  }

  set(key: string, text: string): void {
    try {
      globalThis.localStorage.setItem(key, text);
      this.memory.delete(key);
    } catch (error) {
      if (globalThis.localStorage) console.warn(`could not store ${key}`, error);
      this.memory.set(key, text);
    }
  }

  remove(key: string): void {
    this.memory.delete(key);
    try {
      globalThis.localStorage?.removeItem(key);
    } catch {
      // A store that may not be written holds nothing of ours.
    }
  }
}

export const Storage = new StorageService();
