import { Steadiness } from './Steadiness';

/**
 * A place that shows one thing after the other: a row of a list that sorts itself, or the button for the next gift.
 * What has just come there takes no clicks: the second half of a double click was meant for what was there before.
 */
export class SteadyPlace {
  private shown: unknown;
  private readonly steadiness = new Steadiness<'shown'>();

  /** What stands there now, by its number. */
  show(subject: unknown): void {
    if (this.shown !== undefined && subject !== this.shown) this.steadiness.hasMoved('shown');
    this.shown = subject;
  }

  /** Makes a handler that does nothing for a click on what has just come. */
  guard(run: () => void): () => void {
    return () => {
      if (this.steadiness.isSteady('shown')) run();
    };
  }
}
