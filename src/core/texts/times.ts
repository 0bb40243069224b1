import { serverDate } from '../serverDate';
import { ZelLang } from './ZelLang';

/** A number of a clock or date, with two digits at least. */
export const two = (value: number): string => `${Math.trunc(value)}`.padStart(2, '0');
const clock = (...parts: number[]) => parts.map(two).join(':');

/** A duration in days and the fields of the day that is left. */
export function splitTime(seconds: number) {
  const left = Math.max(Math.trunc(seconds), 0);
  return {
    days: Math.trunc(left / 86_400),
    hours: Math.trunc((left % 86_400) / 3600),
    minutes: Math.trunc((left % 3600) / 60),
    seconds: left % 60,
  };
}

/** 25:01:01, hours beyond a day included. */
export function clockText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  return clock(days * 24 + hours, minutes, seconds);
}

/** 01:01, and 01:01:01 from an hour on. */
export function shortClockText(duration: number): string {
  const { hours, minutes, seconds } = splitTime(duration);
  return hours > 0 ? clock(hours, minutes, seconds) : clock(minutes, seconds);
}

/** 1天01:01:01; a last day has no days. */
export function daysAndClockText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  return `${days > 0 ? `${days}${ZelLang.getLang('timeday')}` : ''}${clock(hours, minutes, seconds)}`;
}

/** 1天02时33分20秒; a last day has no days. */
export function daysAndUnitsText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  return `${days > 0 ? `${days}天` : ''}${two(hours)}时${two(minutes)}分${two(seconds)}秒`;
}

/** 02天33分20秒: what is zero is left out, but for the seconds. */
export function filledUnitsText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  const part = (count: number, unit: string) => (count > 0 ? `${two(count)}${unit}` : '');
  return `${part(days, '天')}${part(hours, '时')}${part(minutes, '分')}${two(seconds)}秒`;
}

/** 1天0小时0分钟0秒: all from the largest unit on. */
export function allUnitsText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  const parts = [`${days}天`, `${hours}小时`, `${minutes}分钟`, `${seconds}秒`];
  const first = [days, hours, minutes].findIndex((count) => count > 0);
  return parts.slice(first < 0 ? 3 : first).join('');
}

/** 3小时: the largest unit alone. */
export function largestUnitText(duration: number): string {
  const { days, hours, minutes, seconds } = splitTime(duration);
  if (days > 0) return `${days}天`;
  if (hours > 0) return `${hours}小时`;
  return minutes > 0 ? `${minutes}分钟` : `${seconds}秒`;
}

/** Seconds and hundredths. */
export const hundredthsText = (milliseconds: number): string =>
  clock(milliseconds / 1000, (milliseconds % 1000) / 10);

/** 04:30 by the server's clock. */
export function timeText(time: number, withSeconds = false): string {
  const { hours, minutes, seconds } = serverDate(time);
  return withSeconds ? clock(hours, minutes, seconds) : clock(hours, minutes);
}

/** 2026-03-01 04:30:00 by the server's calendar; nothing for what has never been. */
export function dateText(time: number, withTime = true): string {
  if (time === 0) return '';
  const { year, month, day } = serverDate(time);
  const date = `${year}-${two(month)}-${two(day)}`;
  return withTime ? `${date} ${timeText(time, true)}` : date;
}
