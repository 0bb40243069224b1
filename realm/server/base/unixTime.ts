/** Now, in the whole seconds that the protocol counts. */
export const unixTime = (): number => Math.floor(Date.now() / 1000);
