/**
 * Texts kept between runs. A full or forbidden store is said in the log and otherwise passes for one that
 * forgets at the end of the run.
 */
class StorageService {
  private readonly memory = new Map<string, string>();

  get(key: string): string | null {
    return this.memory.get(key) ?? this.use((store) => store.getItem(key)) ?? null;
  }

  set(key: string, text: string): void {
    this.memory.set(key, text);
    this.use((store) => {
      store.setItem(key, text);
      this.memory.delete(key);
    });
  }

  remove(key: string): void {
    this.memory.delete(key);
    this.use((store) => store.removeItem(key));
  }

  /** Where the page may keep nothing, even asking for the store fails; outside a page there is none. */
  private use<T>(act: (store: globalThis.Storage) => T): T | undefined {
    try {
      return globalThis.localStorage && act(globalThis.localStorage);
    } catch (error) {
      console.warn('the store can’t be used', error);
      return undefined;
    }
  }
}

export const Storage = new StorageService();
