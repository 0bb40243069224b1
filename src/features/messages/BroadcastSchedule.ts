import { ConfigData, type Table } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { Observer } from '../../core/Observer';
import { serverDate } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import { GameTextLink } from '../../core/texts/GameTextLink';
import { RoleModel } from '../../model/role/RoleModel';
import type { MarqueeBar } from './MarqueeBar';

interface BroadcastRow {
  entry: number;
  /** Weekdays, Sunday is 0. */
  startWeek: number[];
  /** Start and end of the daily window as hhmm. */
  time: [start: number, end: number];
  /** Lowest turn level that sees it. */
  level: number;
  /** First and last server day; a last day 0 is none. */
  openday: [first: number, last: number];
  priority: number;
  /** Minutes between two showings. */
  interval: number;
  text: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Broadcast: Table<BroadcastRow>;
  }
}

/** A broadcast was shown: the chat takes its text too. */
export const broadcastShown = new Hook<[text: string]>();

/** Repeats broadcasts at their times, those of the table and those that the server adds. */
export class BroadcastSchedule {
  private speMsgData: BroadcastRow[] = [];
  private lastMinute = 0;

  constructor(private readonly marquee: MarqueeBar) {}

  /** Starts with the first map; every new turn level may bring other rows. */
  checkSpacialMsg(): void {
    this.initSpecialMsg();
    Observer.ins().register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.initSpecialMsg);
  }

  /** Adds a row (flag 0) or removes it; one that the server adds shows at once. */
  addSpecialMsg(entry: number, flag: number, fromSchedule = false): void {
    const row = ConfigData.ins().Broadcast[entry];
    if (!row?.startWeek.includes(serverDate().weekday)) return;
    if (RoleModel.ins().info.zslevel < row.level) return;
    const day = GConst.MY_LOGIN_INFO.getServerDay();
    const [first, last] = row.openday;
    if (fromSchedule && (day < first || (last !== 0 && day > last))) return;
    const wasEmpty = this.speMsgData.length === 0;
    this.speMsgData = this.speMsgData.filter((one) => one.entry !== entry);
    if (flag === 0) this.speMsgData.push(row);
    this.speMsgData.sort((a, b) => a.priority - b.priority);
    if (wasEmpty) {
      // A second back, so that a start on the full minute still counts.
      this.lastMinute = Math.floor((GConst.MY_LOGIN_INFO.serverTime - 1) / 60);
      TimerManager.loop(1000, this, this.downtimeToAddMsg, [-1, 1]);
    }
    if (!fromSchedule) this.downtimeToAddMsg(entry, flag);
  }

  private initSpecialMsg(): void {
    const { hours, minutes } = serverDate();
    const clock = 100 * hours + minutes;
    this.speMsgData = [];
    for (const { entry, time } of Object.values(ConfigData.ins().Broadcast)) {
      if (time[0] <= clock && clock < time[1]) this.addSpecialMsg(entry, 0, true);
    }
  }

  /** Once a minute shows the rows whose turn it is, and at once the one just added. */
  private downtimeToAddMsg(added = -1, flag = 1): void {
    if (this.speMsgData.length === 0) {
      TimerManager.clear(this, this.downtimeToAddMsg);
      return;
    }
    const { hours, minutes } = serverDate();
    const minute = Math.floor(GConst.MY_LOGIN_INFO.serverTime / 60);
    const isNewMinute = minute !== this.lastMinute;
    this.lastMinute = minute;
    for (const row of this.speMsgData) {
      const [start] = row.time;
      const passed = 60 * (hours - Math.trunc(start / 100)) + minutes - (start % 100);
      const isDue = isNewMinute && passed > 0 && passed % row.interval === 0;
      if (!isDue && !(row.entry === added && flag === 0)) continue;
      this.marquee.showMarquee(GameTextLink.convertNotice(row.text), true);
      broadcastShown.run(row.text);
    }
  }
}
