import { Clock } from '../engine';

/** The time that a player needs to notice a change under his pointer. */
const NOTICE_MS = 350;

/**
 * Ignores accidental clicks. If a button moves, or its price changes, just before the player clicks, he wanted to click
 * what was there before. `Key` is the type of the names for the window's buttons.
 */
export class ClickGuard<Key> {
  /** Time of the last change of each button. */
  private readonly changes = new Map<Key, number>();

  /** Call this when a button has changed its place or its meaning. */
  noteChange(key: Key): void {
    this.changes.set(key, Clock.now);
  }

  /** Whether a click on the button counts: its last change was long enough ago for the player to see it. */
  allows(key: Key): boolean {
    const changedAt = this.changes.get(key);
    return changedAt === undefined || Clock.now - changedAt >= NOTICE_MS;
  }

  clear(): void {
    this.changes.clear();
  }
}
