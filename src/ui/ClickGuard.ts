import { Clock } from '../engine';

/** The time that a player needs to notice a change under his pointer. */
const NOTICE_MS = 350;

/**
 * Prevents clicks by mistake. When a button moves, or its price changes, just before the player clicks, he meant what
 * was there before; the click is ignored. `Key` names the buttons of a window.
 */
export class ClickGuard<Key> {
  /** Time of the last change of each button. */
  private readonly changes = new Map<Key, number>();

  /** Remembers that a button has just changed its place or its meaning. */
  noteChange(key: Key): void {
    this.changes.set(key, Clock.now);
  }

  /** Whether the last change was long enough ago for the player to see it. */
  allows(key: Key): boolean {
    const changedAt = this.changes.get(key);
    return changedAt === undefined || Clock.now - changedAt >= NOTICE_MS;
  }

  clear(): void {
    this.changes.clear();
  }
}
