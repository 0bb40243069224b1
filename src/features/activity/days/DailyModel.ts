import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { dayStart, serverDate, serverNow, serverTimeAt } from '../../../core/serverDate';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { type ActivityRow, ActivityState } from './ActivityListItem';

/** The state of an activity by the table. An activity that isn't held today counts as not started. */
export enum ActState {
  NotStarted,
  Running,
  Over,
}

/** Seconds of a minute. */
const MINUTE = 60;
/** Id of the first floor of the peerless tower. */
const [TOWER_MAP] = GConst.SCENE_WUSHUANG_ARR;

/** When an activity begins, in seconds since midnight. */
const startOf = ({ time: [hour, minute] }: DailyActRow) => (hour * 60 + minute) * MINUTE;
const endOf = ({ time: [, , hour, minute] }: DailyActRow) => (hour * 60 + minute) * MINUTE;

/** Seconds since midnight on the server's clock. */
const secondOfDay = () => serverNow() - dayStart();

/** The state of an activity that is held today. `now` is the second of the day. */
function stateAt(now: number, row: DailyActRow): ActState {
  if (now < startOf(row)) return ActState.NotStarted;
  return now <= endOf(row) ? ActState.Running : ActState.Over;
}

/** The activities of the day: the table of all activities, and the server's list of those that are held today. */
export class DailyModel extends BaseClass {
  /** Id of the guild fight. It is also held on its first server day, whatever weekday that is. */
  static readonly GuildFightAct = 125;

  /** The server's list, sorted by state and start. Entries are added as they arrive. */
  dailyList: ActivityRow[] = [];
  /** The floor of the peerless tower on which the player is; −1 until it is known. */
  floorNum = -1;
  /** How many monsters the player has killed on this floor of the peerless tower; −1 until it is known. */
  killNum = -1;
  /** The highest floor of the peerless tower that the player has reached. */
  maxFloorNum = 0;
  /** Number of living pigs in the activity of the golden pigs (灵猪). */
  zcjbPigNum = 0;
  /** Number of living fire foxes in the same activity. They appear when all pigs are dead. */
  zcjbfenghuangNum = 0;
  /** The activities that are held today, sorted by start. */
  private today: readonly DailyActRow[] = [];
  /** The day for which `today` was made: the server day, and its midnight. */
  private dayOfList = { openToday: 0, midnight: 0 };

  clearDaily(): void {
    this.dailyList = [];
  }

  /** Adds an entry of the server's list at its sorted place. Does nothing if the list contains the activity already. */
  setDailyList(row: ActivityRow): void {
    if (this.getDailyListById(row.id)) return;
    const rankOf = ({ item }: ActivityRow) => item.state * 10_000 + item.starth * 100 + item.startm;
    const index = this.dailyList.findIndex((other) => rankOf(other) > rankOf(row));
    this.dailyList.splice(index < 0 ? this.dailyList.length : index, 0, row);
  }

  getDailyListById(id: number): ActivityRow | undefined {
    return this.dailyList.find((row) => row.id === id);
  }

  /**
   * Whether the server lets players join an activity of this route now. If the server's list doesn't have the route, the
   * table decides.
   */
  mayJoin(route: number): boolean {
    const rows = this.dailyList.filter((row) => row.route === route);
    if (rows.length === 0) return this.checkActState(route) === ActState.Running;
    return rows.some(({ item }) => item.state === ActivityState.open);
  }

  /** The server second at which the activity of a route ends today; 0 if the server's list has none that isn't over. */
  endOfRoute(route: number): number {
    const row = this.dailyList.find((one) => one.route === route && one.item.state !== ActivityState.over);
    return row ? serverTimeAt(serverDate(), row.item.endh, row.item.endm) : 0;
  }

  // The methods below use only the table, and not the server's list.

  /** Whether an activity is held today. `date` is today's date, for callers that ask about many activities. */
  isToday({ id, Days, cycle }: DailyActRow, date = serverDate()): boolean {
    const { openToday } = GConst.MY_LOGIN_INFO;
    if (id === DailyModel.GuildFightAct && openToday === Days) return true;
    return openToday >= Days && cycle.includes(date.weekday);
  }

  checkActState(id: number): ActState {
    const row = ConfigData.ins().DailyAct[id];
    return row && this.isToday(row) ? stateAt(secondOfDay(), row) : ActState.NotStarted;
  }

  /** The server second at which an activity begins today. */
  startTime(row: DailyActRow): number {
    return dayStart() + startOf(row);
  }

  /** The server second at which an activity ends today. */
  endTime(row: DailyActRow): number {
    return dayStart() + endOf(row);
  }

  /**
   * The activities that the calendar shows: first those that are running, then today's later ones, those of other days, and
   * the rest. Activities that are held on no weekday are left out: the server announces them.
   */
  get dailyCfgList(): DailyActRow[] {
    const ranks = { [ActState.Running]: 1, [ActState.NotStarted]: 5, [ActState.Over]: 15 };
    const rankOfOtherDays = 10;
    const now = secondOfDay();
    const date = serverDate();
    const rankOf = (row: DailyActRow) => {
      const rank = this.isToday(row, date) ? ranks[stateAt(now, row)] : rankOfOtherDays;
      return rank * 100_000 + startOf(row);
    };
    return Object.values(ConfigData.ins().DailyAct)
      .filter(({ id, cycle }) => cycle.length > 0 || id === DailyModel.GuildFightAct)
      .map((row) => ({ row, rank: rankOf(row) }))
      .sort((a, b) => a.rank - b.rank)
      .map(({ row }) => row);
  }

  /** The activities that are held today, sorted by start. */
  get todayAry(): readonly DailyActRow[] {
    const { openToday } = GConst.MY_LOGIN_INFO;
    const midnight = dayStart();
    const { dayOfList } = this;
    if (openToday !== dayOfList.openToday || midnight !== dayOfList.midnight) {
      this.dayOfList = { openToday, midnight };
      const date = serverDate();
      this.today = Object.values(ConfigData.ins().DailyAct)
        .filter((row) => this.isToday(row, date))
        .sort((a, b) => startOf(a) - startOf(b));
    }
    return this.today;
  }

  /** The activity that is running now. */
  get currAct(): DailyActRow | undefined {
    return this.findToday(ActState.Running);
  }

  /** The activity that begins next today. */
  get soonAct(): DailyActRow | undefined {
    return this.findToday(ActState.NotStarted);
  }

  /** The hours at which players can enter the peerless tower, in server seconds of today. */
  getWUShuangOpenTime(): readonly { weekday: number; from: number; to: number }[] {
    const midnight = dayStart();
    // The table writes 12:30 as 1230.
    const toServerTime = (clock: number) =>
      midnight + (Math.floor(clock / 100) * 60 + (clock % 100)) * MINUTE;
    const hours = ConfigData.ins().EnterMapLimit[TOWER_MAP]?.enterTime2 ?? [];
    return hours.map(([weekday, from, to]) => ({
      weekday,
      from: toServerTime(from),
      to: toServerTime(to),
    }));
  }

  /** Whether players can enter the peerless tower. If the table has no hours for it, only the server decides. */
  isTowerOpen(): boolean {
    const hours = this.getWUShuangOpenTime();
    if (hours.length === 0) return true;
    const today = serverDate().weekday;
    const { serverTime } = GConst.MY_LOGIN_INFO;
    return hours.some(({ weekday, from, to }) => weekday === today && from <= serverTime && serverTime < to);
  }

  private findToday(state: ActState): DailyActRow | undefined {
    const now = secondOfDay();
    return this.todayAry.find((row) => stateAt(now, row) === state);
  }
}
