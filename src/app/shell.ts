/**
 * The native shell around the page and the publisher's login behind it. In a browser there is neither:
 * phones are served there like desktops.
 */
export const shell = {
  isNative: false,
  login(): void {},
  /** The device lost its network. */
  unNetWork(): void {},
};
