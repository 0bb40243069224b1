import { Host } from '../engine';

/**
 * What the native app around the page can do on phones. In a plain browser there is no such app, and these functions
 * remain as they are here.
 */
export const shell = {
  /** Starts the client again. */
  restart: (): void => Host.reload(),
  /** Asks the publisher's app for the payment that was prepared before. */
  pay(): void {},
  /** Passes the strength of the network to `callback`, from 0 to 100. */
  askNetworkStrength(callback: (strength: number) => void): void {
    callback(0);
  },
};
