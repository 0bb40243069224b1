import { Clock } from '../engine';

/** What a player needs to see that something else is under his pointer now. */
const NOTICED_MS = 350;

/** Whatever has just changed its place or price takes no clicks: the player meant what was there before. */
export class ClickGuard<Key> {
  private readonly moved = new Map<Key, number>();

  noteChange(key: Key): void {
    this.moved.set(key, Clock.now);
  }

  allows(key: Key): boolean {
    const at = this.moved.get(key);
    return at === undefined || Clock.now - at >= NOTICED_MS;
  }

  clear(): void {
    this.moved.clear();
  }
}
