import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Logger } from '../../../core/Logger';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { dayStart, serverDate, serverNow } from '../../../core/serverDate';

// The hours at which the demon god appears.

/** The server seconds at which something begins and ends. Both belong to the period. */
export type Period = readonly [start: number, end: number];

const DAYS_PER_WEEK = 7;
/** Returned as the number of days until an activity that never takes place. */
const NEVER = 999;
/** Row of `CommonParams` with the special days: groups of a server day, a start and an end. */
const SPECIAL_DAYS_ROW = 32;
/** `openType` of opening rules that need a reincarnation level and a server day. */
const TURN_AND_DAY = 15;

export const isWithin = ([start, end]: Period, time = serverNow()): boolean => start <= time && time <= end;

const today = (): number => GConst.MY_LOGIN_INFO.getServerDay();

const secondOfDay = (hour: number, minute: number): number => hour * 3600 + minute * 60;

/** Converts a time like 1230, which means 12:30, into seconds since midnight. */
function parseClock(clock: number): number {
  const text = `${clock}`.padStart(4, '0');
  return secondOfDay(Number(text.slice(0, 2)), Number(text.slice(2)));
}

/** When the demon god appears today, if it is a special day; else an empty list. */
export function specialPeriods(): readonly Period[] {
  const params = ConfigData.ins().CommonParams[SPECIAL_DAYS_ROW]?.Params ?? [];
  if (params.length % 3 !== 0) {
    Logger.error('妖神的特殊开启配置有误，请检查！！！！！！！');
    return [];
  }
  const periods: Period[] = [];
  for (let i = 0; i < params.length; i += 3) {
    const [day, start, end] = params.slice(i, i + 3);
    if (day === today()) periods.push([dayStart() + parseClock(start), dayStart() + parseClock(end)]);
  }
  return periods;
}

/** When the demon god appears on an ordinary day. `daysAhead` is 0 for today, and 1 for tomorrow. */
export function weeklyPeriods({ startTime, endTime }: KuaFuNoticeRow, daysAhead = 0): readonly Period[] {
  const readNumbers = (text: unknown): number[] => `${text ?? ''}`.split(',').map(Number);
  const starts = readNumbers(startTime);
  const ends = readNumbers(endTime);
  const midnight = dayStart(daysAhead);
  const periods: Period[] = [];
  // The lists alternate between hours and minutes.
  for (let i = 0; i + 1 < Math.min(starts.length, ends.length); i += 2) {
    const start = midnight + secondOfDay(starts[i], starts[i + 1]);
    const end = midnight + secondOfDay(ends[i], ends[i + 1]);
    periods.push([start, end]);
  }
  return periods;
}

/** Whether an activity takes place on today's weekday. */
export const isListedToday = ({ startWeek }: KuaFuNoticeRow): boolean =>
  startWeek.includes(serverDate().weekday);

/** Days until a cross-server activity takes place next: 0 for today, and `NEVER` if it has no weekday. */
export function daysUntilNext(row: KuaFuNoticeRow): number {
  const rule = ViewOpenManager.ins().getOpenData(GConst.WINDOW_MODULE_CROSS_YAO);
  const isTooEarly = rule?.openType === TURN_AND_DAY && rule.needValue[1] > today();
  if (isTooEarly) return getFirstOpenDay(row) - today();
  if (isListedToday(row)) return 0;
  const present = serverDate().weekday;
  const waits = row.startWeek.map((weekday) => (weekday - present + DAYS_PER_WEEK) % DAYS_PER_WEEK);
  return Math.min(...waits, NEVER);
}
