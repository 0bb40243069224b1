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

/** A row of the table of broadcasts: texts that are shown to all players again and again. */
interface BroadcastRow {
  entry: number;
  /** The weekdays on which the text is shown; 0 is Sunday. */
  startWeek: number[];
  /** The time of day from which and until which the text is shown. 1930 means 19:30. */
  time: [start: number, end: number];
  /** Only players with at least this reincarnation level see the text. */
  level: number;
  /**
   * The first and the last day on which the text is shown, counted from the server's start. `last` is 0 if there is
   * no last day.
   */
  openday: [first: number, last: number];
  /** If several texts must be shown, the one with the lowest number comes first. */
  priority: number;
  /** The text is shown again each time after this number of minutes. */
  interval: number;
  text: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Broadcast: Table<BroadcastRow>;
  }
}

/** Runs when a broadcast was shown. The chat listens to this and adds the text to its messages. */
export const broadcastShown = new Hook<[text: string]>();

/**
 * Shows broadcasts (texts for all players) at the times in their table. The server can also start and stop a
 * broadcast.
 */
export class BroadcastSchedule {
  /** The broadcasts that are shown again and again at the moment. */
  private speMsgData: BroadcastRow[] = [];
  /** The last minute for which the broadcasts were checked, as minutes since 1970. */
  private lastMinute = 0;

  constructor(private readonly marquee: MarqueeBar) {}

  /** Starts the broadcasts. Called when the player has entered his first map. */
  checkSpacialMsg(): void {
    this.initSpecialMsg();
    // Some broadcasts are only for players with a certain reincarnation level, so check again after each new level.
    Observer.ins().register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.initSpecialMsg);
  }

  /**
   * If `flag` is 0, starts to repeat a broadcast; otherwise stops it. If the server has started it (`fromSchedule` is
   * false), the text is also shown immediately, and `openday` is ignored.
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
      // Start one second earlier. Otherwise a minute that begins right now would be skipped.
      this.lastMinute = Math.floor((GConst.MY_LOGIN_INFO.serverTime - 1) / 60);
      TimerManager.loop(1000, this, this.downtimeToAddMsg, [-1, 1]);
    }
    if (!fromSchedule) this.downtimeToAddMsg(entry, flag);
  }

  /** Starts all broadcasts that must be shown at the present time. */
  private initSpecialMsg(): void {
    const { hours, minutes } = serverDate();
    const now = 100 * hours + minutes;
    this.speMsgData = [];
    for (const { entry, time } of Object.values(ConfigData.ins().Broadcast)) {
      if (time[0] <= now && now < time[1]) this.addSpecialMsg(entry, 0, true);
    }
  }

  /**
   * Called every second. Shows the broadcasts that must be repeated in this minute. If `flag` is 0, also shows the
   * broadcast with the id `added`.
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

/** Whether the broadcast must be repeated in this minute. */
function isIntervalOver({ time: [start], interval }: BroadcastRow): boolean {
  const { hours, minutes } = serverDate();
  const passed = 60 * (hours - Math.trunc(start / 100)) + minutes - (start % 100);
  return passed > 0 && passed % interval === 0;
}
