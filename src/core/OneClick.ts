import { Clock } from '../engine';

const DOUBLE_CLICK_MS = 1000;

/**
 * Ignores the second click of a double click, so that the player doesn't buy twice. For buttons whose request has no
 * answer that could unlock them.
 */
export class OneClick {
  private acceptedAt = Number.NEGATIVE_INFINITY;
  private subject: unknown;

  /**
   * Call it for each click. Returns false if the click comes less than a second after the last accepted one. A click on
   * another `subject` is always accepted: the same button may now belong to another item.
   */
  accept(subject?: unknown): boolean {
    if (subject === this.subject && Clock.now - this.acceptedAt < DOUBLE_CLICK_MS) return false;
    this.subject = subject;
    this.acceptedAt = Clock.now;
    return true;
  }
}
