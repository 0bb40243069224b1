import { settings } from '../../../src/net/settings';

const [SECOND, HOUR, DAY] = [1000, 3_600_000, 86_400_000];

/** What must be the same after a restart. */
export interface Clock {
  /** The second at which the realm's first day began. */
  opened: number;
  /** How far game masters have put the clock forward, in milliseconds. */
  ahead: number;
}

/** A realm without a past is three days old. */
const clock: Clock = { opened: midnight(Date.now() - 3 * DAY) / SECOND, ahead: 0 };

/** Goes on with the clock of an earlier run, if there was one; returns the one that runs. */
export const startClock = (earlier?: Clock): Clock => Object.assign(clock, earlier);

/** The realm's time in milliseconds; what moves on the maps follows real time. */
export const now = (): number => Date.now() + clock.ahead;

/** The realm's time in the whole seconds that the protocol counts. */
export const unixTime = (): number => Math.floor(now() / 1000);

export const openedAt = (): number => clock.opened;

/** Its age in days, the first one counted; clients count alike. */
export const serverAge = (): number => Math.ceil(((unixTime() - clock.opened) * SECOND) / DAY);

export const moveClockForward = (ms: number): void => {
  clock.ahead += ms;
};

/** The time since 1970 on the realm's own calendar, in milliseconds. */
const local = (): number => now() + settings.zone * HOUR;

/** When the day of some time began on the realm's calendar. */
function midnight(ms: number): number {
  const zone = settings.zone * HOUR;
  return Math.floor((ms + zone) / DAY) * DAY - zone;
}

/** The realm's date, as a text that is another each day; the first second still belongs to the day before. */
export const today = (): string => new Date(local() - SECOND).toISOString().slice(0, 10);

/** Minutes of the realm's day that have passed. */
export const minuteOfDay = (): number => Math.floor((local() % DAY) / 60_000);

/** The realm's weekday, 0 for Sunday. */
export const weekday = (): number => new Date(local()).getUTCDay();

/** Milliseconds until the realm's clock shows that time next. */
export function untilClock(hour: number, minute: number): number {
  const left = (hour * HOUR + minute * 60_000 - (local() % DAY) + DAY) % DAY;
  return left || DAY;
}
