import { GConst } from './GConst';

const HOUR = 3600;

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

/** Reads Unix seconds, now unless told otherwise, as the server's calendar does, wherever the player lives. */
export function serverDate(time: number = GConst.MY_LOGIN_INFO.serverTime): ServerDate {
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
