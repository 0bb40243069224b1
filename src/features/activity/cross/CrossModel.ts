import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { serverNow, todayAt } from '../../../core/serverDate';
import { CrossAuction } from './CrossAuction';
import { daysUntil, isIn, isListedToday, type Period, specialPeriods, weeklyPeriods } from './periods';
import type { Hurt } from './records';

/** Row of `KuaFuNotice`: the demon god. */
export const DEMON_GOD = 4;
/** Scenes of these kinds are fights of one against one, and the death loop. */
const Kind = { duel: 19, loop: 20 } as const;
/** Rows of `FlagCommon` with the hours of the flag fight. */
const FLAG_HOURS = [7, 8];
const LAST_PLACE = 21;
/** Kinds of spoils when no table says them. */
const SPOILS = [6, 7, 8];
/** A fight without fighters is over after that. */
const LONGEST_CALM = 1202;

const isKind = (kind: number): boolean => ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.subType === kind;

/** When the demon god comes, who fights him, and what follows. */
export class CrossModel extends BaseClass {
  /** What servers will play together once they are old enough. */
  noticAry: readonly KuaFuNoticeRow[] = [];
  /** Damage to him, the most first; the own place in it is 0 for none. */
  hurtList: readonly Hurt[] = [];
  /** It has been told. */
  haveData = false;
  myRank = 0;
  myhurtValue = 0;
  /** How many have earned a reward. */
  hasRewardNum = 0;
  /** The icon of the hang-up maps was clicked. */
  guajiRed = false;
  /** How many of each side stand on the field of the flag fight. */
  flags = { red: 0, blue: 0 };
  readonly auction = new CrossAuction();

  // What comes

  upCrossNoticeTab(): void {
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    this.noticAry = Object.values(ConfigData.ins().KuaFuNotice).filter((row) => {
      if (today <= row.openDay) return today < row.openDay || !isListedToday(row);
      return today < getFirstOpenDay(row);
    });
  }

  // Maps

  isOneVSOneMode(): boolean {
    return isKind(Kind.duel);
  }

  isDeathLoopMode(): boolean {
    return isKind(Kind.loop);
  }

  isFlagFightOpen(): boolean {
    return this.flagFightEnd > 0;
  }

  /** The second at which the flag fight that is held now is over; 0 when none is. */
  get flagFightEnd(): number {
    for (const row of FLAG_HOURS) {
      const hours = ConfigData.ins().FlagCommon[row]?.parameter ?? [];
      const [start, end] = hours.map((clock) => todayAt(`${clock}`.padStart(4, '0')));
      if (end !== undefined && isIn([start, end])) return end;
    }
    return 0;
  }

  // When he comes

  /** He comes today. */
  get isYaoshenDay(): boolean {
    const row = ConfigData.ins().KuaFuNotice[DEMON_GOD];
    if (!row) return false;
    return this.isYaoFirst() || (row.openDay <= GConst.MY_LOGIN_INFO.getServerDay() && isListedToday(row));
  }

  /** It is one of the first days on which he comes. */
  isYaoFirst(): boolean {
    return specialPeriods().length > 0;
  }

  /**
   * The time that runs or comes next, or today's last. On the first days he comes again once he is beaten and his
   * spoils are sold.
   */
  get currTimeAry(): Period | readonly [] {
    const row = ConfigData.ins().KuaFuNotice[DEMON_GOD];
    if (!row) return [];
    const isLeft = ([, end]: Period) => serverNow() <= end;
    const [first, second] = specialPeriods().filter(isLeft);
    if (first) return second && this.isDone(first) ? second : first;
    const periods = weeklyPeriods(row, daysUntil(row));
    return periods.find(isLeft) ?? periods.at(-1) ?? [];
  }

  /** When that begins and ends; −1 when he never comes. */
  get openYaoTimes(): number {
    return this.currTimeAry[0] ?? -1;
  }

  get endYaoTimes(): number {
    return this.currTimeAry[1] ?? -1;
  }

  /** He has come, and is beaten or gone. */
  get yaoActEnd(): boolean {
    const { currTimeAry: time } = this;
    return time.length === 2 && this.isDone(time);
  }

  private isDone([start, end]: Period): boolean {
    const passed = serverNow() - start;
    if (passed < 0) return false;
    const isCalm = this.haveData && this.hurtList.length === 0 && passed > LONGEST_CALM;
    return isCalm || serverNow() > end || this.auction.isYaoOver([start, end]);
  }

  // Who fights him

  updateHurt(sid: number, id: number, value: number, name: string): void {
    this.hurtList = [...this.hurtList, { sid, id, value, name }];
  }

  onHrutSort(): void {
    this.myRank = this.hurtList.findIndex(({ id }) => id === GConst.MYID) + 1;
  }

  getRankRewardByRank(rank: number) {
    return ConfigData.ins().CrossYaoRank[Math.min(rank, LAST_PLACE)];
  }

  /** What is auctioned on special days: the rarest piece of each kind. */
  getBenReardAry(): readonly (number | undefined)[] {
    const kinds = ConfigData.ins().YaoItem[1]?.itemWeight ?? SPOILS;
    const rows = Object.values(ConfigData.ins().CrossYaoItem);
    return kinds.map((kind) => rows.findLast(({ itemType }) => itemType === kind)?.itemWeight.at(-1)?.[0]);
  }

  /** The player comes to the demon god: nothing of an earlier fight counts. */
  resetData(): void {
    this.hurtList = [];
    this.haveData = false;
    this.hasRewardNum = this.myhurtValue = this.myRank = 0;
    this.auction.resetData();
  }
}
