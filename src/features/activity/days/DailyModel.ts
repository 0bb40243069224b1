import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { dayStart, serverDate, serverNow, serverTimeAt } from '../../../core/serverDate';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { type ActivityRow, ActivityState } from './ActivityListItem';

/** Where an activity stands today; one that isn't on today waits. */
export enum ActState {
  Waits,
  Runs,
  Over,
}

const MINUTE = 60;
const [TOWER] = GConst.SCENE_WUSHUANG_ARR;

const startOf = ({ time }: DailyActRow) => (time[0] * 60 + time[1]) * MINUTE;
const endOf = ({ time }: DailyActRow) => (time[2] * 60 + time[3]) * MINUTE;

/** Seconds of the server's day that have passed. */
const secondOfDay = () => serverNow() - dayStart();

/** Where an activity of today stands at a second of the day. */
function stateAt(now: number, row: DailyActRow): ActState {
  if (now < startOf(row)) return ActState.Waits;
  return now <= endOf(row) ? ActState.Runs : ActState.Over;
}

/** The activities of the day: by their table, and as the server tells them. */
export class DailyModel extends BaseClass {
  /** Guilds first fight each other on its first day, whatever weekday that is. */
  static readonly GuildFightAct = 125;

  /** What the server has told since the list was last asked for: what can be joined first, then by its start. */
  dailyList: ActivityRow[] = [];
  /** Floor of the tower of Wushuang where the player is, and the kills on it; the highest he has reached. */
  floorNum = -1;
  killNum = -1;
  maxFloorNum = 0;
  /** Pigs and phoenixes of the god of wealth that are left. */
  zcjbPigNum = 0;
  zcjbfenghuangNum = 0;
  /** The server's day, and when it began, for which `today` was put together. */
  private day = { openToday: 0, began: 0 };
  private today: readonly DailyActRow[] = [];

  clearDaily(): void {
    this.dailyList = [];
  }

  /** Takes one in at its place; one that is there already stays. */
  setDailyList(row: ActivityRow): void {
    if (this.getDailyListById(row.id)) return;
    const rank = ({ item }: ActivityRow) => item.state * 10_000 + item.starth * 100 + item.startm;
    const place = this.dailyList.findIndex((other) => rank(other) > rank(row));
    this.dailyList.splice(place < 0 ? this.dailyList.length : place, 0, row);
  }

  getDailyListById(id: number): ActivityRow | undefined {
    return this.dailyList.find((row) => row.id === id);
  }

  /**
   * Whether the server lets players join an activity of this route now. If the server's list doesn't have the route,
   * the table decides.
   */
  mayJoin(route: number): boolean {
    const told = this.dailyList.filter((row) => row.route === route);
    if (told.length === 0) return this.checkActState(route) === ActState.Runs;
    return told.some(({ item }) => item.state === ActivityState.open);
  }

  /** The second at which the activity of a route that isn't over ends today; 0 when none is told. */
  endOfRoute(route: number): number {
    const row = this.dailyList.find((one) => one.route === route && one.item.state !== ActivityState.over);
    return row ? serverTimeAt(serverDate(), row.item.endh, row.item.endm) : 0;
  }

  // By the table alone

  isToday({ id, Days, cycle }: DailyActRow, { weekday } = serverDate()): boolean {
    const { openToday } = GConst.MY_LOGIN_INFO;
    if (id === DailyModel.GuildFightAct && openToday === Days) return true;
    return openToday >= Days && cycle.includes(weekday);
  }

  checkActState(id: number): ActState {
    const row = ConfigData.ins().DailyAct[id];
    return row && this.isToday(row) ? stateAt(secondOfDay(), row) : ActState.Waits;
  }

  /** The second at which an activity of today begins or ends. */
  startTime(row: DailyActRow): number {
    return dayStart() + startOf(row);
  }

  endTime(row: DailyActRow): number {
    return dayStart() + endOf(row);
  }

  /** All of the table: what runs, what comes today, what comes on other days, and what is over. */
  get dailyCfgList(): DailyActRow[] {
    const ranks = { [ActState.Runs]: 1, [ActState.Waits]: 5, [ActState.Over]: 15 };
    const [now, date] = [secondOfDay(), serverDate()];
    const rank = (row: DailyActRow) =>
      (this.isToday(row, date) ? ranks[stateAt(now, row)] : 10) * 100_000 + startOf(row);
    return Object.values(ConfigData.ins().DailyAct)
      .map((row) => [rank(row), row] as const)
      .sort(([one], [other]) => one - other)
      .map(([, row]) => row);
  }

  /** Those of today by their start. */
  get todayAry(): readonly DailyActRow[] {
    const { openToday } = GConst.MY_LOGIN_INFO;
    const began = dayStart();
    if (openToday !== this.day.openToday || began !== this.day.began) {
      this.day = { openToday, began };
      const date = serverDate();
      this.today = Object.values(ConfigData.ins().DailyAct)
        .filter((row) => this.isToday(row, date))
        .sort((one, other) => startOf(one) - startOf(other));
    }
    return this.today;
  }

  /** What runs now. */
  get currAct(): DailyActRow | undefined {
    return this.firstOf(ActState.Runs);
  }

  /** What begins next today. */
  get soonAct(): DailyActRow | undefined {
    return this.firstOf(ActState.Waits);
  }

  /** Today's hours of the tower of Wushuang. */
  getWUShuangOpenTime(): readonly { weekday: number; from: number; to: number }[] {
    const began = dayStart();
    const at = (clock: number) => began + (Math.floor(clock / 100) * 60 + (clock % 100)) * MINUTE;
    const hours = ConfigData.ins().EnterMapLimit[TOWER]?.enterTime2 ?? [];
    return hours.map(([weekday, from, to]) => ({ weekday, from: at(from), to: at(to) }));
  }

  /** Where no hours are told, the server decides. */
  isTowerOpen(): boolean {
    const hours = this.getWUShuangOpenTime();
    const { weekday } = serverDate();
    const { serverTime } = GConst.MY_LOGIN_INFO;
    const isNow = hours.some(
      (one) => one.weekday === weekday && one.from <= serverTime && serverTime < one.to,
    );
    return hours.length === 0 || isNow;
  }

  private firstOf(state: ActState): DailyActRow | undefined {
    const now = secondOfDay();
    return this.todayAry.find((row) => stateAt(now, row) === state);
  }
}
