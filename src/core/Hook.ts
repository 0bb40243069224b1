import { Logger } from './Logger';

/**
 * A place where one feature lets others join in: they add steps, the owner runs them.
 * A step that fails is logged and the others still run. Without steps nothing happens,
 * so a feature that isn't there yet is simply not heard.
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
        Logger.error('hook step failed', error);
      }
    }
  }
}
