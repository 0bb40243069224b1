import { Clock } from '../engine';

const ONE_CLICK_MS = 1000;

/** Counts clicks that follow each other at once as one: a double click must not spend twice. */
export class OneClick {
  private at = -ONE_CLICK_MS;

  /** Whether the click counts. */
  take(): boolean {
    if (Clock.now - this.at < ONE_CLICK_MS) return false;
    this.at = Clock.now;
    return true;
  }
}
