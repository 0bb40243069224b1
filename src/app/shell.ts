/**
 * The native shell around the page and the publisher's login behind it. In a browser there is neither:
 * phones are served there like desktops.
 */
export const shell = {
  isNative: false,
  login(): void {},
  /** Reports a script error of a device that nobody can look into. */
  postLog(_stack: string): void {},
  /** The device lost its network. */
  unNetWork(): void {},
};
