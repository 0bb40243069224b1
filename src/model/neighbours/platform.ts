/** The native shell around the page, and the publisher. */
export const platform = {
  /** Has the publisher take the payment; without a shell nobody does. */
  recharge: (_pack: { id: number; money: number; text: string }): void => {},
  doPay: (): void => {},
  /** Asks for the strength of the network, from 0 to 100. */
  getWifiSSI: (heard: (strength: number) => void): void => heard(0),
};
