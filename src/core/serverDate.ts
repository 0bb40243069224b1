import { GConst } from './GConst';

const [HOUR, DAY] = [3600, 86_400];

/**
 * The server's day number (`openToday`) only grows a second after midnight, but the new day may be announced at midnight.
 * A window that shows something of the current day draws it again after this delay, in milliseconds.
 */
export const DAY_NUMBER_DELAY = 1000;

/** What the server's calendar and clock show. */
interface ServerDate {
  year: number;
  /** From 1. */
  month: number;
  day: number;
  /** 0 for Sunday. */
  weekday: number;
  hours: number;
  minutes: number;
  seconds: number;
}

/** Unix seconds now, by the server's clock. */
export const serverNow = (): number => GConst.MY_LOGIN_INFO.serverTime;

/** Reads Unix seconds, now unless told otherwise, as the server's calendar does, wherever the player lives. */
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

/** Unix seconds at which the server's calendar and clock show this. */
export function serverTimeAt(
  { year, month, day }: Pick<ServerDate, 'year' | 'month' | 'day'>,
  hours = 0,
  minutes = 0,
  seconds = 0,
): number {
  const time = Date.UTC(year, month - 1, day, hours, minutes, seconds) / 1000;
  return time - GConst.MY_LOGIN_INFO.zone * HOUR;
}

/** Midnight by the server's clock, so many days from today. Without its calendar: icons ask every second. */
export function dayStart(offset = 0): number {
  const now = serverNow();
  return now - ((now + GConst.MY_LOGIN_INFO.zone * HOUR) % DAY) + offset * DAY;
}

export const isToday = (time: number): boolean => time >= dayStart() && time < dayStart(1);

/** When the server's clock shows this hour today, be it written 0430 or 04:30. */
export function todayAt(clock: string): number {
  const [, hours = '0', minutes = '0'] = /^(\d\d)\D?(\d\d)/.exec(clock) ?? [];
  return serverTimeAt(serverDate(), Number(hours), Number(minutes));
}
