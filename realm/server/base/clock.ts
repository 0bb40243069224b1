import { settings } from '../../../src/net/settings';

const SECOND = 1000;
const MINUTE = 60_000;
const HOUR = 3_600_000;
const DAY = 86_400_000;

/** The part of the clock that is saved. */
export interface Clock {
  /** The second at which the server's first day began. */
  opened: number;
  /** Milliseconds by which game masters have moved the clock forward. */
  ahead: number;
}

/** Game masters can move the clock forward by ten years. Dates that are much later don't fit into the messages. */
const FARTHEST = 3650 * DAY;

/** A new server begins on its fourth day. */
const clock: Clock = { opened: midnight(Date.now() - 3 * DAY) / SECOND, ahead: 0 };

/** Continues with a saved clock, if there is one. Returns the running clock, which has to be saved. */
export function startClock(saved?: Clock): Clock {
  Object.assign(clock, saved);
  // Older servers could save an impossible date.
  if (Math.abs(clock.ahead) > FARTHEST) clock.ahead = 0;
  return clock;
}

/** The server's time in milliseconds. Movements and fights don't use it: they follow the real time. */
export const now = (): number => Date.now() + clock.ahead;

/** The server's time in whole seconds, as the protocol sends it. */
export const unixTime = (): number => Math.floor(now() / SECOND);

/** The second at which the server's first day began. */
export const openedAt = (): number => clock.opened;

/** The number of the server's present day; the first one is 1. */
export const serverAge = (): number => Math.ceil(((unixTime() - clock.opened) * SECOND) / DAY);

/** Moves the clock forward, at most to the farthest date. */
export const moveClockForward = (ms: number): void => {
  clock.ahead = Math.min(Math.max(clock.ahead + ms, 0), FARTHEST);
};

/** The server's time plus the offset of its time zone. UTC functions return the server's date and time of day for it. */
const localTime = (): number => now() + settings.zone * HOUR;

/** The last midnight in the server's time zone before a time in milliseconds. */
function midnight(ms: number): number {
  const zone = settings.zone * HOUR;
  return Math.floor((ms + zone) / DAY) * DAY - zone;
}

/** The server's date, such as 2026-05-01. The first second after midnight still belongs to the day before. */
export const today = (): string => new Date(localTime() - SECOND).toISOString().slice(0, 10);

/** Minutes since midnight. */
export const minuteOfDay = (): number => Math.floor((localTime() % DAY) / MINUTE);

/** The day of the week, 0 for Sunday. */
export const weekday = (): number => new Date(localTime()).getUTCDay();

/** Milliseconds until the server's clock next shows this time of day. */
export function untilClock(hour: number, minute: number): number {
  const left = (hour * HOUR + minute * MINUTE - (localTime() % DAY) + DAY) % DAY;
  return left || DAY;
}
