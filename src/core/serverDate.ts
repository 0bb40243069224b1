import { GConst } from './GConst';

const HOUR = 3600;
const DAY = 86_400;

/**
 * Milliseconds after midnight when `openToday` has surely changed to the new day. The server may announce the new day
 * up to a second earlier, so windows that depend on `openToday` refresh after this delay.
 */
export const DAY_NUMBER_DELAY = 1000;

/** A date and time in the time zone of the server. */
interface ServerDate {
  year: number;
  /** From 1 to 12. */
  month: number;
  day: number;
  /** From 0 for Sunday to 6 for Saturday. */
  weekday: number;
  hours: number;
  minutes: number;
  seconds: number;
}

/** The server's time now, in Unix seconds. */
export const serverNow = (): number => GConst.MY_LOGIN_INFO.serverTime;

/** Converts Unix seconds to a date in the server's time zone. Without an argument, returns the date now. */
export function serverDate(time: number = serverNow()): ServerDate {
  const date = new Date((time + GConst.MY_LOGIN_INFO.zone * HOUR) * 1000);
  return {
    year: date.getUTCFullYear(),
    month: date.getUTCMonth() + 1,
    day: date.getUTCDate(),
    weekday: date.getUTCDay(),
    hours: date.getUTCHours(),
    minutes: date.getUTCMinutes(),
    seconds: date.getUTCSeconds(),
  };
}

/** Converts a date in the server's time zone to Unix seconds. */
export function serverTimeAt(
  { year, month, day }: Pick<ServerDate, 'year' | 'month' | 'day'>,
  hours = 0,
  minutes = 0,
  seconds = 0,
): number {
  const time = Date.UTC(year, month - 1, day, hours, minutes, seconds) / 1000;
  return time - GConst.MY_LOGIN_INFO.zone * HOUR;
}

/**
 * Returns the midnight at which a day of the server begins, in Unix seconds: `dayStart()` for today, `dayStart(1)` for
 * tomorrow. It doesn't create a date object, because icons call it every second.
 */
export function dayStart(daysFromToday = 0): number {
  const now = serverNow();
  const secondsSinceMidnight = (now + GConst.MY_LOGIN_INFO.zone * HOUR) % DAY;
  return now - secondsSinceMidnight + daysFromToday * DAY;
}

/** Whether a time, in Unix seconds, is on the server's current day. */
export const isToday = (time: number): boolean => time >= dayStart() && time < dayStart(1);

/** Converts a time of today, such as "0430" or "04:30", to Unix seconds. */
export function todayAt(clock: string): number {
  const [, hours = '0', minutes = '0'] = /^(\d\d)\D?(\d\d)/.exec(clock) ?? [];
  return serverTimeAt(serverDate(), Number(hours), Number(minutes));
}
