import { JobEnum } from './enums';
import { GConst } from './GConst';
import { serverDate, serverTimeAt } from './serverDate';
import { ZelLang } from './texts/ZelLang';
import { two } from './two';

const HUNDRED_MILLION = 100_000_000;
const TEN_THOUSAND = 10_000;

/** The own player as far as the times of his actions depend on him; the map knows it. */
export const ownPace = {
  attackSpeed: (): number => 0,
};

const byAttackSpeed = (milliseconds: number) => {
  const speed = ownPace.attackSpeed();
  return speed > 0 ? milliseconds / speed : milliseconds;
};

/** Times in Unix seconds unless a name says otherwise; dates as the server's calendar shows them. */
export class Utils {
  static getTimestat(): number {
    return GConst.MY_LOGIN_INFO.serverTime;
  }

  static getTimer(): number {
    return Math.round(Date.now() / 1000);
  }

  static getTimerms(): number {
    return Date.now();
  }

  static getSendClickTime(): number {
    return GConst.MY_LOGIN_INFO.servernum;
  }

  /** Weekday, 0 for Sunday. */
  static getToday(seconds = -1): number {
    return serverDate(seconds < 0 ? Utils.getTimestat() : seconds).weekday;
  }

  static isTheSameDay(seconds: number): boolean {
    const [one, now] = [serverDate(seconds), serverDate()];
    return one.year === now.year && one.month === now.month && one.day === now.day;
  }

  /** A date whose UTC fields are the wall clock in UTC+8. */
  static getUtcDate(seconds: number): Date {
    return new Date((seconds + 8 * 3600) * 1000);
  }

  /** The time hh:mm of today, or of another day of this month. */
  static convertToUnixTime(clock: string, day = 0): number {
    const today = serverDate();
    const [, hours = '0', minutes = '0'] = /^(\d\d)\D?(\d\d)/.exec(clock) ?? [];
    return serverTimeAt({ ...today, day: day || today.day }, Number(hours), Number(minutes));
  }

  /** Reads YYYYMMDDhhmmss. */
  static getTimestatByString(text: string): number {
    const part = (from: number, to: number) => Number(text.slice(from, to));
    const date = { year: part(0, 4), month: part(4, 6), day: part(6, 8) };
    return serverTimeAt(date, part(8, 10), part(10, 12), part(12, 14));
  }

  static getTimestringBytimestat(time: number): string {
    const { year, month, day, hours, minutes, seconds } = serverDate(time);
    return [year, two(month), two(day), two(hours), two(minutes), two(seconds)].join('');
  }

  static getTimeStr(time: number, dateOnly = false): string {
    const { year, month, day } = serverDate(time);
    const date = `${year}-${two(month)}-${two(day)}`;
    return dateOnly ? date : `${date} ${Utils.getTimeClock(time * 1000, true)}`;
  }

  static getTimeClock(milliseconds: number, withSeconds = false): string {
    const { hours, minutes, seconds } = serverDate(milliseconds / 1000);
    return [hours, minutes, ...(withSeconds ? [seconds] : [])].map(two).join(':');
  }

  static getTimeNYR(time: number): string {
    const { year, month, day, hours, minutes } = serverDate(time);
    const unit = (key: string) => ZelLang.getLang(key);
    return `${year}${unit('timeyear')}${month}${unit('timemonth')}${day}${unit('timeday2')}${hours}${unit('timehour')}${minutes}${unit('timeminute')}`;
  }

  /** HH:MM:SS of a duration, hours beyond 24 included. */
  static getTimeFormat_1(seconds: number): string {
    const left = Math.max(Math.trunc(seconds), 0);
    return [left / 3600, (left % 3600) / 60, left % 60].map((value) => two(Math.floor(value))).join(':');
  }

  static getLessTimeCNString(seconds: number): string {
    const left = Math.max(Math.trunc(seconds), 0);
    const parts = [
      [Math.floor(left / 86_400), '天'],
      [Math.floor((left % 86_400) / 3600), '小时'],
      [Math.floor((left % 3600) / 60), '分钟'],
      [left % 60, '秒'],
    ] as const;
    const first = parts.findIndex(([value]) => value > 0);
    return parts
      .slice(first < 0 ? 3 : first)
      .map(([value, unit]) => `${value}${unit}`)
      .join('');
  }

  /** Only the largest unit of a duration, a minute at least. */
  static getTimeLast(seconds: number): string {
    if (seconds >= 86_400) return `${Math.floor(seconds / 86_400)}天`;
    if (seconds >= 3600) return `${Math.floor(seconds / 3600)}小时`;
    return `${Math.max(Math.floor(seconds / 60), 1)}分钟`;
  }

  static getHuoStr(seconds: number): string {
    return seconds === 0 ? '' : `${Utils.getTimeClock(seconds * 1000)}开启`;
  }

  static getPlayerTimeMoveOnce(_playerId?: number): number {
    return GConst.TIME_MOVE_ONCE;
  }

  static getplayerTimeAttackPhyGap(): number {
    return GConst.TIME_ATTACK_PHY_GAP;
  }

  static getPlayerTimePhysicsAttack(milliseconds?: number): number {
    return byAttackSpeed(milliseconds || GConst.TIME_PHYSICS_ATTACK_USE);
  }

  static getPlayerTimeSkill(milliseconds?: number): number {
    return byAttackSpeed(milliseconds || GConst.TIME_SKILL_USE);
  }

  /** Cooldown that all skills share after one was used; warriors have none. */
  static getSkillPublicTime(): number {
    return GConst.MYJOB === JobEnum.Warrior ? 0 : byAttackSpeed(GConst.TIME_SKILL_PUBLIC);
  }

  static getBit(value: number, index: number): number {
    return (value >>> index) & 1;
  }

  static uintToBooleanArray(value: number, count: number): boolean[] {
    return Array.from({ length: Math.min(count, 32) }, (_, i) => Utils.getBit(value, i) === 1);
  }

  static byte2intArr(count: number, value: number): number[] {
    return Array.from({ length: count }, (_, i) => (i < 32 ? Utils.getBit(value, i) : 0));
  }

  /** A number in 亿 and 万, the rest below 万 dropped. */
  static getNumUnit(value: number, zeroAsText = true): string {
    const large = Math.floor(value / HUNDRED_MILLION);
    const rest = value % HUNDRED_MILLION;
    let text = large > 0 ? `${large}亿` : '';
    if (rest >= TEN_THOUSAND) text += `${Math.floor(rest / TEN_THOUSAND)}万`;
    else if (rest !== 0) text += `${rest}`;
    return text || (zeroAsText ? '0' : '');
  }

  /** A number in 亿 or 万 with a decimal or two. */
  static getNumUnitEx2(value: number): string {
    const short = (part: number, digits: number) =>
      `${Math.round(part * 10 ** digits + 1e-9) / 10 ** digits}`;
    if (value >= HUNDRED_MILLION) return `${short(value / HUNDRED_MILLION, 1)}亿`;
    if (value >= 1_000_000) return `${short(value / TEN_THOUSAND, 1)}万`;
    if (value >= TEN_THOUSAND) return `${short(value / TEN_THOUSAND, 2)}万`;
    return `${value}`;
  }

  static getHtmlStr(text: string, color: string): string {
    return `<font color='${color}'>${text}</font>`;
  }

  /** Whether a job and sex may use an item; 0 in its row means anybody. */
  static isFit(
    item: { getLocalInfo: { allowableclass: number; allowablerace: number } },
    job: number,
    sex: number,
  ): boolean {
    const { allowableclass, allowablerace } = item.getLocalInfo;
    return [job, 0].includes(allowableclass) && [sex, 0].includes(allowablerace);
  }

  /** One pair or a list of pairs [id, count], as one flat list. */
  static getItemCostArray(cost: readonly (number | readonly number[])[] | null | undefined): number[] {
    if (!cost?.length) return [];
    const [id, count] = cost;
    if (typeof id === 'number') return [id, Number(count) || 1];
    return (cost as readonly (readonly number[])[]).flat();
  }

  /** Mode 0: all are true; mode 1: one is. */
  static getBools(list: readonly boolean[], mode = 0): boolean {
    if (mode === 0) return list.every(Boolean);
    return mode === 1 && list.some(Boolean);
  }
}
