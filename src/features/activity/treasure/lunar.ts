import { GConst } from '../../../core/GConst';

// The characters from which the names of the days of a lunar month are made.
const TENS = ['初', '十', '廿', '卅'];
const UNITS = ['', '一', '二', '三', '四', '五', '六', '七', '八', '九'];
/** The names of the days that aren't made from `TENS` and `UNITS`. */
const IRREGULAR: Record<number, string> = { 10: '初十', 20: '二十', 30: '三十' };

const calendar = new Intl.DateTimeFormat('zh-Hans-u-ca-chinese', {
  timeZone: 'UTC',
  year: 'numeric',
  month: 'long',
  day: 'numeric',
});

/** The traditional name of a day of a lunar month: 初一 for the first, 廿九 for the 29th. */
export const cDay = (day: number): string =>
  IRREGULAR[day] ?? `${TENS[Math.floor(day / 10)] ?? ''}${UNITS[day % 10] ?? ''}`;

/** The date of a server time in the Chinese lunar calendar, such as 2026年十一月15. */
export function lunarText(time: number = GConst.MY_LOGIN_INFO.serverTime): string {
  const local = new Date((time + GConst.MY_LOGIN_INFO.zone * 3600) * 1000);
  const parts = new Map(calendar.formatToParts(local).map(({ type, value }) => [type as string, value]));
  return `${parts.get('relatedYear') ?? ''}年${parts.get('month') ?? ''}${parts.get('day') ?? ''}`;
}

/** Takes a text from `lunarText` and returns its month and day with the traditional name; '' for any other text. */
export function getOldTime(text: string): string {
  const [, date = ''] = text.split(' ')[0].split('年');
  const [month, day] = date.split('月');
  return month && Number(day) ? `${month}月${cDay(Number(day))}` : '';
}
