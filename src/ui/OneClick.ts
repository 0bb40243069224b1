import { Clock } from '../engine';

const ONE_CLICK_MS = 1000;

/** Counts clicks that follow each other at once as one: a double click must not spend twice. */
export class OneClick {
  private at = -ONE_CLICK_MS;
  private subject: unknown;

  /** Whether the click counts; one on something else does, though the same button now stands for it. */
  take(subject?: unknown): boolean {
    if (subject === this.subject && Clock.now - this.at < ONE_CLICK_MS) return false;
    this.subject = subject;
    this.at = Clock.now;
    return true;
  }
}
