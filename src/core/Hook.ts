// Imports only this file, not the whole engine: the practice server uses hooks, too, and must not load the renderer.
import { reportCaught } from '../engine/runSafely';

/**
 * A list of functions that run at a certain point. Other features add their functions, and the owner of the hook calls
 * `run`. If a function throws an error, the error is reported and the next function still runs.
 */
export class Hook<Args extends unknown[] = []> {
  private readonly steps: ((...args: Args) => void)[] = [];

  add(step: (...args: Args) => void): void {
    this.steps.push(step);
  }

  run(...args: Args): void {
    for (const step of this.steps) {
      try {
        step(...args);
      } catch (error) {
        reportCaught(error);
      }
    }
  }
}
