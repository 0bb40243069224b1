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

/** A text that is shown again and again at certain times. */
interface BroadcastRow {
  entry: number;
  /** The weekdays on which it is shown, from 0 for Sunday. */
  startWeek: number[];
  /** From when to when it is shown each day, as hours and minutes: 1930 is 19:30. */
  time: [start: number, end: number];
  /** The lowest reincarnation level of the players who see it. */
  level: number;
  /** The days since the opening of the server on which it is shown. `last` is 0 if there is no last day. */
  openday: [first: number, last: number];
  /** The broadcasts are checked in the order of this number, the lowest first. */
  priority: number;
  /** Minutes between two repetitions. */
  interval: number;
  text: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Broadcast: Table<BroadcastRow>;
  }
}

/** A broadcast was shown. The chat adds its text. */
export const broadcastShown = new Hook<[text: string]>();

/** Shows the broadcasts of the table at their times. The server can also start and stop single ones. */
export class BroadcastSchedule {
  /** The broadcasts that are being repeated. */
  private speMsgData: BroadcastRow[] = [];
  /** The minute of the last check, counted from the Unix epoch. */
  private lastMinute = 0;

  constructor(private readonly marquee: MarqueeBar) {}

  /** Starts the broadcasts. Runs when the player has entered his first map. */
  checkSpacialMsg(): void {
    this.initSpecialMsg();
    // At a higher reincarnation level the player may see more of them.
    Observer.ins().register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.initSpecialMsg);
  }

  /**
   * Starts to repeat a broadcast if `flag` is 0, and stops it otherwise. A broadcast that the server has started is
   * also shown at once, and the days since the opening of the server don't matter for it.
   */
  addSpecialMsg(entry: number, flag: number, fromSchedule = false): void {
    const row = ConfigData.ins().Broadcast[entry];
    if (!row?.startWeek.includes(serverDate().weekday)) return;
    if (RoleModel.ins().info.zslevel < row.level) return;
    if (fromSchedule && !isOnThisDay(row)) return;
    const wasEmpty = this.speMsgData.length === 0;
    this.speMsgData = this.speMsgData.filter((broadcast) => broadcast.entry !== entry);
    if (flag === 0) this.speMsgData.push(row);
    this.speMsgData.sort((a, b) => a.priority - b.priority);
    if (wasEmpty) {
      // Start one second earlier: if a minute begins just now, it still counts as a new one.
      this.lastMinute = Math.floor((GConst.MY_LOGIN_INFO.serverTime - 1) / 60);
      TimerManager.loop(1000, this, this.downtimeToAddMsg, [-1, 1]);
    }
    if (!fromSchedule) this.downtimeToAddMsg(entry, flag);
  }

  /** Starts the broadcasts of the table that are shown at this time. */
  private initSpecialMsg(): void {
    const { hours, minutes } = serverDate();
    const now = 100 * hours + minutes;
    this.speMsgData = [];
    for (const { entry, time } of Object.values(ConfigData.ins().Broadcast)) {
      if (time[0] <= now && now < time[1]) this.addSpecialMsg(entry, 0, true);
    }
  }

  /**
   * Shows the broadcasts whose interval is over. If `flag` is 0, it also shows the broadcast with the id `added`. The
   * timer calls this every second, without such a broadcast.
   */
  private downtimeToAddMsg(added = -1, flag = 1): void {
    if (this.speMsgData.length === 0) {
      TimerManager.clear(this, this.downtimeToAddMsg);
      return;
    }
    const minute = Math.floor(GConst.MY_LOGIN_INFO.serverTime / 60);
    const isNewMinute = minute !== this.lastMinute;
    this.lastMinute = minute;
    for (const row of this.speMsgData) {
      const isJustAdded = row.entry === added && flag === 0;
      if (isJustAdded || (isNewMinute && isIntervalOver(row))) this.show(row);
    }
  }

  private show({ text }: BroadcastRow): void {
    this.marquee.showMarquee(GameTextLink.convertNotice(text), true);
    broadcastShown.run(text);
  }
}

function isOnThisDay({ openday: [first, last] }: BroadcastRow): boolean {
  const day = GConst.MY_LOGIN_INFO.getServerDay();
  return day >= first && (last === 0 || day <= last);
}

/** Whether a repetition is due in this minute. */
function isIntervalOver({ time: [start], interval }: BroadcastRow): boolean {
  const { hours, minutes } = serverDate();
  const passed = 60 * (hours - Math.trunc(start / 100)) + minutes - (start % 100);
  return passed > 0 && passed % interval === 0;
}
