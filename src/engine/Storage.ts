/**
 * Keeps texts in the browser's storage. If that is full or forbidden, the texts are kept until the page is closed.
 */
class StorageService {
  /** Texts that the browser's storage didn't take. */
  private readonly memory = new Map<string, string>();

  get(key: string): string | null {
    return this.memory.get(key) ?? this.tryStorage((storage) => storage.getItem(key)) ?? null;
  }

  set(key: string, text: string): void {
    this.memory.set(key, text);
    this.tryStorage((storage) => {
      storage.setItem(key, text);
      this.memory.delete(key);
    });
  }

  remove(key: string): void {
    this.memory.delete(key);
    this.tryStorage((storage) => storage.removeItem(key));
  }

  /** Calls `act` with the browser's storage. Returns nothing if there is no storage or if it fails. */
  private tryStorage<T>(act: (storage: globalThis.Storage) => T): T | undefined {
    try {
      // Where storage is forbidden, even reading `localStorage` throws an error.
      return globalThis.localStorage && act(globalThis.localStorage);
    } catch (error) {
      console.warn('the browser’s storage can’t be used', error);
      return undefined;
    }
  }
}

export const Storage = new StorageService();
