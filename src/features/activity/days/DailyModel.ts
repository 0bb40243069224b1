import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { serverDate, serverTimeAt } from '../../../core/serverDate';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import type { ActivityRow } from './ActivityListItem';

/** Where an activity stands today; one that isn't on today waits. */
export enum ActState {
  Waits,
  Runs,
  Over,
}

const MINUTE = 60;
const [TOWER] = GConst.SCENE_WUSHUANG_ARR;

const startOf = ({ time: [hour, minute] }: DailyActRow) => (hour * 60 + minute) * MINUTE;
const endOf = ({ time: [, , hour, minute] }: DailyActRow) => (hour * 60 + minute) * MINUTE;

/** Seconds of the server's day that have passed. */
function secondOfDay(): number {
  const { hours, minutes, seconds } = serverDate();
  return (hours * 60 + minutes) * MINUTE + seconds;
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
  /** The day for which `today` was put together. */
  private day = '';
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

  /** The server lets players join it now. */
  isActivityOpenByid(id: number): boolean {
    return this.getDailyListById(id)?.item.state === 0;
  }

  // By the table alone

  isToday({ id, Days, cycle }: DailyActRow): boolean {
    const { openToday } = GConst.MY_LOGIN_INFO;
    if (id === DailyModel.GuildFightAct && openToday === Days) return true;
    return openToday >= Days && cycle.includes(serverDate().weekday);
  }

  checkActState(id: number): ActState {
    const row = ConfigData.ins.DailyAct[id];
    return row && this.isToday(row) ? this.stateOf(row) : ActState.Waits;
  }

  /** The second at which an activity of today begins or ends. */
  startTime(row: DailyActRow): number {
    return serverTimeAt(serverDate()) + startOf(row);
  }

  endTime(row: DailyActRow): number {
    return serverTimeAt(serverDate()) + endOf(row);
  }

  /** All of the table: what runs, what comes today, what comes on other days, and what is over. */
  get dailyCfgList(): DailyActRow[] {
    const ranks = { [ActState.Runs]: 1, [ActState.Waits]: 5, [ActState.Over]: 15 };
    const rank = (row: DailyActRow) =>
      (this.isToday(row) ? ranks[this.stateOf(row)] : 10) * 100_000 + startOf(row);
    return Object.values(ConfigData.ins.DailyAct)
      .map((row) => [rank(row), row] as const)
      .sort(([one], [other]) => one - other)
      .map(([, row]) => row);
  }

  /** Those of today by their start. */
  get todayAry(): readonly DailyActRow[] {
    const { year, month, day } = serverDate();
    const name = [year, month, day, GConst.MY_LOGIN_INFO.openToday].join();
    if (name !== this.day) {
      this.day = name;
      this.today = Object.values(ConfigData.ins.DailyAct)
        .filter((row) => this.isToday(row))
        .sort((one, other) => startOf(one) - startOf(other));
    }
    return this.today;
  }

  /** What runs now. */
  get currAct(): DailyActRow | undefined {
    return this.todayAry.find((row) => this.stateOf(row) === ActState.Runs);
  }

  /** What begins next today. */
  get soonAct(): DailyActRow | undefined {
    return this.todayAry.find((row) => this.stateOf(row) === ActState.Waits);
  }

  /** Today's hours of the tower of Wushuang. */
  getWUShuangOpenTime(): readonly { weekday: number; from: number; to: number }[] {
    const midnight = serverTimeAt(serverDate());
    const at = (clock: number) => midnight + (Math.floor(clock / 100) * 60 + (clock % 100)) * MINUTE;
    const hours = ConfigData.ins.EnterMapLimit[TOWER]?.enterTime2 ?? [];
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

  private stateOf(row: DailyActRow): ActState {
    const now = secondOfDay();
    if (now < startOf(row)) return ActState.Waits;
    return now <= endOf(row) ? ActState.Runs : ActState.Over;
  }
}
