import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Logger } from '../../../core/Logger';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { dayStart, serverDate, serverNow } from '../../../core/serverDate';

/** Seconds at which something begins and ends; both belong to it. */
export type Period = readonly [start: number, end: number];

const WEEK = 7;
/** Row of `CommonParams`: special days in groups of three, the server day, the start and the end. */
const SPECIAL_DAYS = 32;
/** Openings of this kind also ask for a server day. */
const TURN_AND_DAY = 15;

export const isIn = ([start, end]: Period, time = serverNow()): boolean => start <= time && time <= end;

const today = (): number => GConst.MY_LOGIN_INFO.getServerDay();
const at = (hour: number, minute: number): number => hour * 3600 + minute * 60;

/** A time of day as a number: 1230. */
const clockOf = (value: number): number => {
  const text = `${value}`.padStart(4, '0');
  return at(Number(text.slice(0, 2)), Number(text.slice(2)));
};

/** The special periods of today, in the order of the table. */
export function specialPeriods(): readonly Period[] {
  const list = ConfigData.ins().CommonParams[SPECIAL_DAYS]?.Params ?? [];
  if (list.length % 3 !== 0) {
    Logger.error('妖神的特殊开启配置有误，请检查！！！！！！！');
    return [];
  }
  const periods: Period[] = [];
  for (let i = 0; i < list.length; i += 3)
    if (list[i] === today())
      periods.push([dayStart() + clockOf(list[i + 1]), dayStart() + clockOf(list[i + 2])]);
  return periods;
}

/** The periods of a day of the week, so many days from today. */
export function weeklyPeriods({ startTime, endTime }: KuaFuNoticeRow, offset = 0): readonly Period[] {
  const read = (times: unknown): number[] => `${times ?? ''}`.split(',').map(Number);
  const [starts, ends] = [read(startTime), read(endTime)];
  const periods: Period[] = [];
  for (let i = 0; i + 1 < Math.min(starts.length, ends.length); i += 2) {
    const day = dayStart(offset);
    periods.push([day + at(starts[i], starts[i + 1]), day + at(ends[i], ends[i + 1])]);
  }
  return periods;
}

export const isListedToday = ({ startWeek }: KuaFuNoticeRow): boolean =>
  startWeek.includes(serverDate().weekday);

/** Days until it is open: until its server day, or else until the next day of the week on which it is. */
export function daysUntil(row: KuaFuNoticeRow): number {
  const rule = ViewOpenManager.ins().getOpenData(GConst.WINDOW_MODULE_CROSS_YAO);
  if (rule?.openType === TURN_AND_DAY && rule.needValue[1] > today()) return getFirstOpenDay(row) - today();
  if (isListedToday(row)) return 0;
  return Math.min(...row.startWeek.map((weekday) => (weekday - serverDate().weekday + WEEK) % WEEK), 999);
}
