import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { serverNow, todayAt } from '../../../core/serverDate';
import { CrossAuction } from './CrossAuction';
import {
  daysUntilNext,
  isListedToday,
  isWithin,
  type Period,
  specialPeriods,
  weeklyPeriods,
} from './periods';
import type { Hurt } from './records';

/** Row of `KuaFuNotice` for the demon god, a boss that players of several servers fight. */
export const DEMON_GOD = 4;
/** Kinds of maps, as in the column `subType` of `WorldMapInfo`. */
const MapKind = { duel: 19, deathLoop: 20 } as const;
/** Rows of `FlagCommon` with the hours of the two flag fights of a day. */
const FLAG_FIGHT_ROWS = [7, 8];
/** The last row of `CrossYaoRank`. Its reward is for all later places, too. */
const LAST_REWARDED_PLACE = 21;
/** The types of loot that are shown if the table names none. */
const LOOT_TYPES = [6, 7, 8];
/** If nobody has hurt the demon god so many seconds after he appeared, his appearance is over. */
const IDLE_SECONDS = 1202;

const isMapOfKind = (kind: number): boolean =>
  ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.subType === kind;

/** The state of the cross-server activities: the demon god's appearances, the damage ranking, and the flag fight. */
export class CrossModel extends BaseClass {
  /** The cross-server activities that aren't open yet. */
  noticAry: readonly KuaFuNoticeRow[] = [];
  /** The damage ranking of the demon god, the most damage first. */
  hurtList: readonly Hurt[] = [];
  /** Whether the server has sent the ranking since the player came to the demon god. */
  haveData = false;
  /** The player's place in the ranking; 0 for none. */
  myRank = 0;
  /** The player's own damage to the demon god. */
  myhurtValue = 0;
  /** How many players have done enough damage for a reward. */
  hasRewardNum = 0;
  /** Whether the player has clicked the icon of the maps for automatic fights. Until then it has a red dot. */
  guajiRed = false;
  /** How many players of each team stand on the field of the flag fight. */
  flags = { red: 0, blue: 0 };
  /** The auction of the demon god's loot. */
  readonly auction = new CrossAuction();

  /** Updates the list of activities that aren't open yet. */
  upCrossNoticeTab(): void {
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    this.noticAry = Object.values(ConfigData.ins().KuaFuNotice).filter((row) => {
      if (today < row.openDay) return true;
      if (today === row.openDay) return !isListedToday(row);
      return today < getFirstOpenDay(row);
    });
  }

  isOneVSOneMode(): boolean {
    return isMapOfKind(MapKind.duel);
  }

  isDeathLoopMode(): boolean {
    return isMapOfKind(MapKind.deathLoop);
  }

  isFlagFightOpen(): boolean {
    return this.flagFightEnd > 0;
  }

  /** The server second at which the present flag fight ends; 0 when there is none. */
  get flagFightEnd(): number {
    for (const row of FLAG_FIGHT_ROWS) {
      const hours = ConfigData.ins().FlagCommon[row]?.parameter ?? [];
      const [start, end] = hours.map((clock) => todayAt(`${clock}`.padStart(4, '0')));
      if (end !== undefined && isWithin([start, end])) return end;
    }
    return 0;
  }

  /** Whether the demon god appears today. */
  get isYaoshenDay(): boolean {
    const row = ConfigData.ins().KuaFuNotice[DEMON_GOD];
    if (!row) return false;
    return this.isYaoFirst() || (row.openDay <= GConst.MY_LOGIN_INFO.getServerDay() && isListedToday(row));
  }

  /** Whether today is one of the special days, on which the demon god has his own hours and loot. */
  isYaoFirst(): boolean {
    return specialPeriods().length > 0;
  }

  /**
   * When the demon god's present or next appearance begins and ends; empty if the table has no row for him. After
   * today's last appearance, it is still returned. On special days, the next one is returned as soon as the loot of the
   * present one is sold.
   */
  get currTimeAry(): Period | readonly [] {
    const row = ConfigData.ins().KuaFuNotice[DEMON_GOD];
    if (!row) return [];
    const isAhead = ([, end]: Period) => serverNow() <= end;
    const [first, second] = specialPeriods().filter(isAhead);
    if (first) return second && this.isDone(first) ? second : first;
    const periods = weeklyPeriods(row, daysUntilNext(row));
    return periods.find(isAhead) ?? periods.at(-1) ?? [];
  }

  /** When the appearance of `currTimeAry` begins, in server seconds; −1 for none. */
  get openYaoTimes(): number {
    return this.currTimeAry[0] ?? -1;
  }

  /** When the demon god's present or next appearance ends, in server seconds; −1 for none. */
  get endYaoTimes(): number {
    return this.currTimeAry[1] ?? -1;
  }

  /** Whether the demon god's appearance is over: its time is up, or the loot is sold. */
  get yaoActEnd(): boolean {
    const period = this.currTimeAry;
    return period.length === 2 && this.isDone(period);
  }

  private isDone([start, end]: Period): boolean {
    const secondsSinceStart = serverNow() - start;
    if (secondsSinceStart < 0) return false;
    const wasIgnored = this.haveData && this.hurtList.length === 0 && secondsSinceStart > IDLE_SECONDS;
    return wasIgnored || serverNow() > end || this.auction.isYaoOver([start, end]);
  }

  updateHurt(sid: number, id: number, value: number, name: string): void {
    this.hurtList = [...this.hurtList, { sid, id, value, name }];
  }

  /** Finds the player's own place in the damage ranking. */
  onHrutSort(): void {
    this.myRank = this.hurtList.findIndex(({ id }) => id === GConst.MYID) + 1;
  }

  getRankRewardByRank(rank: number) {
    return ConfigData.ins().CrossYaoRank[Math.min(rank, LAST_REWARDED_PLACE)];
  }

  /** Ids of the lots that are shown on special days: the rarest item of each type. */
  getBenReardAry(): readonly (number | undefined)[] {
    const types = ConfigData.ins().YaoItem[1]?.itemWeight ?? LOOT_TYPES;
    const rows = Object.values(ConfigData.ins().CrossYaoItem);
    return types.map((type) => rows.findLast(({ itemType }) => itemType === type)?.itemWeight.at(-1)?.[0]);
  }

  /** Forgets the ranking and the auction of the last fight, when the player comes to the demon god again. */
  resetData(): void {
    this.hurtList = [];
    this.haveData = false;
    this.hasRewardNum = 0;
    this.myhurtValue = 0;
    this.myRank = 0;
    this.auction.resetData();
  }
}
