/** The native shell around the page. */
export const platform = {
  /** Asks for the strength of the network, from 0 to 100. */
  getWifiSSI: (heard: (strength: number) => void): void => heard(0),
};
