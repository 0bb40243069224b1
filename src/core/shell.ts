import { Host } from '../engine';
/** What the native shell around the page does; here is what a page without one does. */
export const shell = {
  /** Starts the client anew. */
  restart: (): void => Host.reload(),
  /** Has the publisher take the payment that is prepared. */
  pay(): void {},
  /** Tells the strength of the network, from 0 to 100. */
  networkStrength(heard: (strength: number) => void): void {
    heard(0);
  },
};
