import { settings } from '../../../src/net/settings';

const [HOUR, DAY] = [3_600_000, 86_400_000];

/** How far game masters have put the clock forward, in milliseconds. */
let ahead = 0;

/** The realm's time in milliseconds; what moves on the maps follows real time. */
export const now = (): number => Date.now() + ahead;

/** The realm's time in the whole seconds that the protocol counts. */
export const unixTime = (): number => Math.floor(now() / 1000);

/** When the realm was opened: it is three days old when it starts. */
export const OPENED = unixTime() - 3 * 86_400;

/** Its age in days, the first one counted. */
export const serverAge = (): number => Math.ceil((unixTime() - OPENED) / 86_400);

export const putForward = (ms: number): void => {
  ahead += ms;
};

/** The time since 1970 on the realm's own calendar, in milliseconds. */
const local = (): number => now() + settings.zone * HOUR;

/** The realm's date, as a text that is another each day. */
export const today = (): string => new Date(local()).toISOString().slice(0, 10);

/** Minutes of the realm's day that have passed. */
export const clockOfDay = (): number => Math.floor((local() % DAY) / 60_000);

/** The realm's weekday, 0 for Sunday. */
export const weekday = (): number => new Date(local()).getUTCDay();

/** Milliseconds until the realm's clock shows that time next. */
export function untilClock(hour: number, minute: number): number {
  const left = (hour * HOUR + minute * 60_000 - (local() % DAY) + DAY) % DAY;
  return left || DAY;
}
