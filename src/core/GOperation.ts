import { Host } from '../engine';
import { ConfigData, type Table } from './ConfigData';
import { JobEnum } from './enums';
import { operationEvents } from './events/operationEvents';
import { linkHeads } from './linkHeads';
import { notices } from './notices';
import { Observer } from './Observer';
import { serverDate } from './serverDate';
import { ZelLang } from './texts/ZelLang';
import { two } from './two';

interface AttributeRow {
  id: number;
  key: string;
  name: string;
  number: number;
  type: number;
  explain: string;
}

declare module './ConfigData' {
  interface ConfigTables {
    attribute: Table<AttributeRow>;
  }
}

/** A duration in days and the fields of the day that is left. */
function split(seconds: number) {
  return {
    days: Math.trunc(seconds / 86_400),
    hours: Math.trunc((seconds % 86_400) / 3600),
    minutes: Math.trunc((seconds % 3600) / 60),
    seconds: Math.trunc(seconds % 60),
  };
}

const clock = (...parts: number[]) => parts.map(two).join(':');

const JOB_ATTACKS: Record<number, string> = {
  [JobEnum.Warrior]: '物理攻击',
  [JobEnum.Master]: '魔法攻击',
  [JobEnum.Taoist]: '道术攻击',
};

let byName: Map<string, AttributeRow> | undefined;
let byId: Map<number, AttributeRow[]> | undefined;

/** Shared event names, links and the texts of times. */
export const GOperation = {
  ...operationEvents,

  /** Prefix of the events that open special panels. */
  SPECIAL_PANEL: 'special_panel_',
  CHAT_EVENT_PRIVATECHAT: 1,
  CHAT_EVENT_EQUIP: 3,
  CHAT_EVENT_SYSMSG: 4,
  CHAT_EVENT_PLAYERMENU: 5,
  CHAT_EVENT_JOIN_TEAM: 6,
  M2402: 'M2402',
  M2409: 'M2409',
  M2411: 'M2411',

  openWeb(address: string): void {
    if (address && !Host.openWeb(address)) notices.tip('无法打开该网页');
  },

  showTaskTracer(shown: boolean): void {
    Observer.ins().notify(operationEvents.SHOW_TASK_TRACE, [shown]);
  },

  showErrorMsg(text: unknown, isKey = false): void {
    notices.tip(isKey ? ZelLang.getLang(`${text}`) : `${text}`);
  },

  /** For refusals that the player needn't hear of. */
  showCmdError(_command: number, _code: number): void {},

  /** Follows the target of a clicked link; `jump` leads there too, for whoever doesn't want to walk or can't. */
  opLinkText(link: string, paths: readonly unknown[] = [], jump = ''): void {
    linkHeads.follow(link, paths, jump);
  },

  getClockTime: (value: number) => clock(value / 3600, (value % 3600) / 60, value % 60),

  getClockTime3(value: number): string {
    const { minutes, seconds } = split(value);
    return clock(minutes, seconds);
  },

  /** The largest unit that isn't zero. */
  getTimeName(value: number, long = false): string {
    const { days, hours, minutes, seconds } = split(value);
    if (days > 0) return `${days}${ZelLang.getLang('timeday')}`;
    if (hours > 0) return `${hours}${long ? '小' : ''}${ZelLang.getLang('timehour')}`;
    if (minutes > 0) return `${minutes}${ZelLang.getLang('timeminute')}${long ? '钟' : ''}`;
    return `${seconds}${ZelLang.getLang('timesecond')}`;
  },

  getFormatTime(value: number): string {
    const { days, hours, minutes, seconds } = split(value);
    const part = (count: number, unit: string) => (count > 0 ? `${two(count)}${unit}` : '');
    return `${part(days, '天')}${part(hours, '时')}${part(minutes, '分')}${two(seconds)}秒`;
  },

  getFormatTime1(value: number): string {
    const { days, hours, minutes, seconds } = split(value);
    return clock(days, hours, minutes, seconds);
  },

  getFormatTime2(value: number): string {
    const { days, hours, minutes, seconds } = split(value);
    return `${days > 0 ? `${days}${ZelLang.getLang('timeday')}` : ''}${clock(hours, minutes, seconds)}`;
  },

  getFormatTime15(value: number): string {
    const { days, hours, minutes, seconds } = split(value);
    return `${days > 0 ? `${days}天` : ''}${two(hours)}时${two(minutes)}分${two(seconds)}秒`;
  },

  getFormatTime5(value: number): string {
    const { hours, minutes, seconds } = split(value);
    return hours > 0 ? clock(hours, minutes, seconds) : clock(minutes, seconds);
  },

  /** One field of the day: 2 hours, 3 minutes, 4 seconds. */
  getFormatTime6(value: number, field: number): string {
    const { hours, minutes, seconds } = split(value);
    if (field === 2) return `${hours}`;
    return two(field === 3 ? minutes : seconds);
  },

  /** Seconds and hundredths. */
  getDaoTime2ms: (milliseconds: number) => clock(milliseconds / 1000, (milliseconds % 1000) / 10),

  formatFullDateTime(time: number, form = '-', withTime = true): string {
    if (time === 0) return '';
    const date = serverDate(time);
    const parts = [`${date.year}`, two(date.month), two(date.day)];
    const [year, month, day] = parts;
    const hours = withTime ? ` ${clock(date.hours, date.minutes, date.seconds)}` : '';
    if (form.includes('-')) return parts.join('-') + hours;
    if (form.includes('/')) return parts.join('/') + hours;
    const chinese = `${year}年${month}月${day}日`;
    if (form.includes('zh')) return chinese;
    return form.includes('z2h') ? chinese + hours : '';
  },

  supplement: two,

  getPropertyName(job: number, wrapped = true): string {
    const name = JOB_ATTACKS[job] ?? '';
    return wrapped ? `<font>${name}</font>` : name;
  },

  /** What an attribute does, for its tip. */
  getAttrNameTipContent(name: string): string | null {
    byName ??= new Map(Object.values(ConfigData.ins().attribute).map((row) => [row.name, row]));
    return byName.get(name)?.explain || null;
  },

  getAttrId(id: number): AttributeRow[] {
    if (!byId) {
      byId = new Map();
      for (const row of Object.values(ConfigData.ins().attribute)) {
        const rows = byId.get(row.id);
        if (rows) rows.push(row);
        else byId.set(row.id, [row]);
      }
    }
    return byId.get(id) ?? [];
  },
};
