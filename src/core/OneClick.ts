import { Clock } from '../engine';

const ONE_CLICK_MS = 1000;
/** For buttons that are clicked many times in a row. */
export const DOUBLE_CLICK_MS = 400;

/** Counts clicks that follow each other at once as one: a double click must not spend twice. */
export class OneClick {
  private at = Number.NEGATIVE_INFINITY;
  private subject: unknown;

  constructor(private readonly span = ONE_CLICK_MS) {}

  /** Whether the click counts; one on something else does, though the same button now stands for it. */
  take(subject?: unknown): boolean {
    if (subject === this.subject && Clock.now - this.at < this.span) return false;
    this.subject = subject;
    this.at = Clock.now;
    return true;
  }
}
