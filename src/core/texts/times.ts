import { serverDate } from '../serverDate';
import { ZelLang } from './ZelLang';

/** Writes a whole number with at least two digits: "04". */
export const twoDigits = (value: number): string => `${Math.trunc(value)}`.padStart(2, '0');
/** Joins numbers to a clock: "04:30". */
const clock = (...parts: number[]) => parts.map(twoDigits).join(':');

/** Splits a duration in seconds into days, hours, minutes and seconds. A negative duration counts as 0. */
export function splitTime(seconds: number) {
  const left = Math.max(Math.trunc(seconds), 0);
  return {
    days: Math.trunc(left / 86_400),
    hours: Math.trunc((left % 86_400) / 3600),
    minutes: Math.trunc((left % 3600) / 60),
    seconds: left % 60,
  };
}

/** Writes a duration in seconds as "25:01:01". The hours may be more than 24. */
export function clockText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  return clock(days * 24 + hours, minutes, seconds);
}

/** Writes a duration of less than a day as "01:01", or as "01:01:01" from an hour on. */
export function shortClockText(duration: number): string {
  const { hours, minutes, seconds } = splitTime(duration);
  return hours > 0 ? clock(hours, minutes, seconds) : clock(minutes, seconds);
}

/** Writes a duration in seconds as "1天01:01:01", or as "01:01:01" if it is less than a day. */
export function daysAndClockText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  return `${days > 0 ? `${days}${ZelLang.getLang('timeday')}` : ''}${clock(hours, minutes, seconds)}`;
}

/** Writes a duration in seconds as "1天02时33分20秒", or as "02时33分20秒" if it is less than a day. */
export function daysAndUnitsText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  return `${days > 0 ? `${days}天` : ''}${twoDigits(hours)}时${twoDigits(minutes)}分${twoDigits(seconds)}秒`;
}

/** Writes a duration in seconds as "02天33分20秒". Units that are 0 are left out, except the seconds. */
export function filledUnitsText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  const part = (count: number, unit: string) => (count > 0 ? `${twoDigits(count)}${unit}` : '');
  return `${part(days, '天')}${part(hours, '时')}${part(minutes, '分')}${twoDigits(seconds)}秒`;
}

/** Writes a duration in seconds as "1天0小时0分钟0秒". It begins with the largest unit that isn't 0. */
export function allUnitsText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  const parts = [`${days}天`, `${hours}小时`, `${minutes}分钟`, `${seconds}秒`];
  const first = [days, hours, minutes].findIndex((count) => count > 0);
  return parts.slice(first < 0 ? 3 : first).join('');
}

/** Writes only the largest unit of a duration in seconds, such as "3小时". */
export function largestUnitText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  if (days > 0) return `${days}天`;
  if (hours > 0) return `${hours}小时`;
  return minutes > 0 ? `${minutes}分钟` : `${seconds}秒`;
}

/** Writes a duration in milliseconds as seconds and hundredths: "59:99". */
export const hundredthsText = (milliseconds: number): string =>
  clock(milliseconds / 1000, (milliseconds % 1000) / 10);

/** Writes a time, in Unix seconds, as the server's clock shows it: "04:30" or "04:30:00". */
export function timeText(time: number, withSeconds = false): string {
  const { hours, minutes, seconds } = serverDate(time);
  return withSeconds ? clock(hours, minutes, seconds) : clock(hours, minutes);
}

/**
 * Writes a time, in Unix seconds, as "2026-03-01 04:30:00" in the server's time zone. Returns '' for 0, which means
 * never.
 */
export function dateText(time: number, withTime = true): string {
  if (time === 0) return '';
  const { year, month, day } = serverDate(time);
  const date = `${year}-${twoDigits(month)}-${twoDigits(day)}`;
  return withTime ? `${date} ${timeText(time, true)}` : date;
}
