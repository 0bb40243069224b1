/** How far game masters have put the clock forward, in milliseconds. */
let ahead = 0;

/** The realm's time in milliseconds; what moves on the maps follows real time. */
export const now = (): number => Date.now() + ahead;

/** The realm's time in the whole seconds that the protocol counts. */
export const unixTime = (): number => Math.floor(now() / 1000);

export const putForward = (ms: number): void => {
  ahead += ms;
};

/** The realm's date, as a text that is another each day. */
export const today = (): string => {
  const date = new Date(now());
  return `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`;
};
