import { Clock } from '../engine';

const ONE_CLICK_MS = 1000;

/** Counts clicks that follow each other at once as one, where nothing tells that the first has done its work. */
export class OneClick {
  private at = Number.NEGATIVE_INFINITY;
  private subject: unknown;

  /** Whether the click counts; one on something else does, though the same button now stands for it. */
  take(subject?: unknown): boolean {
    if (subject === this.subject && Clock.now - this.at < ONE_CLICK_MS) return false;
    this.subject = subject;
    this.at = Clock.now;
    return true;
  }
}
