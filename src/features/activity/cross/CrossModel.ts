import { single } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { getFirstOpenDay, type KuaFuNoticeRow } from '../../../core/opening/OpenStates';
import { Utils } from '../../../core/Utils';
import { CrossAuction } from './CrossAuction';
import { daysUntil, isIn, isListedToday, now, type Period, specialPeriods, weeklyPeriods } from './periods';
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

const isKind = (kind: number): boolean => ConfigData.ins.WorldMapInfo[GConst.curSceneId]?.subType === kind;

/** When the demon god comes, who fights him, and what follows. */
export class CrossModel {
  /** What servers will play together once they are old enough. */
  noticAry: readonly KuaFuNoticeRow[] = [];
  /** He comes today; and when he comes now or next, −1 on other days. */
  isYaoshenDay = false;
  openYaoTimes = 0;
  endYaoTimes = 0;
  /** The period that was asked for last. */
  currTimeAry: Period | readonly [] = [];
  /** He is there now. */
  yaoShenActing = false;
  /** Damage to him, the most first; the own place in it is 0 for none. */
  hurtList: readonly Hurt[] = [];
  myRank = 0;
  myhurtValue = 0;
  /** How many have earned a reward. */
  hasRewardNum = 0;
  /** The icon of the hang-up maps was clicked. */
  guajiRed = false;
  readonly auction = new CrossAuction();

  static get ins(): CrossModel {
    return single(CrossModel);
  }

  // What comes

  upCrossNoticeTab(): void {
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    this.noticAry = Object.values(ConfigData.ins.KuaFuNotice).filter((row) => {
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
    return FLAG_HOURS.some((row) => {
      const hours = ConfigData.ins.FlagCommon[row]?.parameter;
      if (!hours) return false;
      const [start, end] = hours.map((clock) => Utils.convertToUnixTime(`${clock}`.padStart(4, '0')));
      return isIn([start, end]);
    });
  }

  // When he comes

  /** The period that runs, or the next one; nothing when none is left. */
  getTimeById(row: KuaFuNoticeRow): Period | readonly [] {
    const isLeft = ([, end]: Period) => now() <= end;
    const next = specialPeriods().find(isLeft) ?? weeklyPeriods(row, daysUntil(row)).find(isLeft);
    this.currTimeAry = next ?? [];
    if (next) this.setTimes(next);
    return this.currTimeAry;
  }

  /** He is there now, or on a special day will still come. */
  hasYaoRed(): boolean {
    const row = ConfigData.ins.KuaFuNotice[DEMON_GOD];
    if (!row) return false;
    const special = specialPeriods();
    this.isYaoshenDay = special.length > 0;
    const next = special.find(([, end]) => now() <= end);
    if (next) {
      this.setTimes(next);
      return true;
    }
    if (row.openDay > GConst.MY_LOGIN_INFO.getServerDay()) return false;
    if (!isListedToday(row)) {
      this.setTimes([-1, -1]);
      return false;
    }
    this.isYaoshenDay = true;
    const periods = weeklyPeriods(row);
    const running = periods.find((period) => isIn(period));
    const shown = running ?? periods.find(([start]) => now() < start);
    if (shown) this.setTimes(shown);
    return running !== undefined;
  }

  /** Goes on to the next time today that he comes, if there is one. */
  hasNextYao(): boolean {
    const next = this.isYaoshenDay && specialPeriods().find(([start]) => now() < start);
    if (!next) return false;
    this.currTimeAry = next;
    this.setTimes(next);
    return true;
  }

  /** It is one of the first days on which he comes. */
  isYaoFirst(): boolean {
    return this.isYaoshenDay && specialPeriods().length > 0;
  }

  /** He has come today already; true on ordinary days. */
  isFirstTimer(): boolean {
    const [first] = specialPeriods();
    return !first || now() >= first[0];
  }

  get isYaoOver(): boolean {
    const { endPaiTime, paiMaiTimes, isPaiPinOver, auctinEndTimes, yaoshenHuoOver } = this.auction;
    const { openYaoTimes: open, endYaoTimes: end } = this;
    const isWithin = (time: number) => open < time && time < end;
    // It belongs to an earlier time.
    if (endPaiTime === 0 || (endPaiTime > 0 && endPaiTime < open)) return false;
    if (isPaiPinOver && isWithin(endPaiTime) && isWithin(paiMaiTimes)) return true;
    return yaoshenHuoOver || (auctinEndTimes > 0 && auctinEndTimes < now());
  }

  get yaoActEnd(): boolean {
    const [start] = this.currTimeAry;
    if (!this.isYaoshenDay || start === undefined) return false;
    const passed = now() - start;
    if (passed > LONGEST_CALM && this.hurtList.length === 0) return true;
    return passed < 0 ? this.isFirstTimer() : this.isYaoOver;
  }

  // Who fights him

  updateHurt(sid: number, id: number, value: number, name: string): void {
    this.hurtList = [...this.hurtList, { sid, id, value, name }];
  }

  onHrutSort(): void {
    this.myRank = this.hurtList.findIndex(({ id }) => id === GConst.MYID) + 1;
  }

  getRankRewardByRank(rank: number) {
    return ConfigData.ins.CrossYaoRank[Math.min(rank, LAST_PLACE)];
  }

  /** What is auctioned on special days: the rarest piece of each kind. */
  getBenReardAry(): readonly (number | undefined)[] {
    const kinds = ConfigData.ins.YaoItem[1]?.itemWeight ?? SPOILS;
    const rows = Object.values(ConfigData.ins.CrossYaoItem);
    return kinds.map((kind) => rows.findLast(({ itemType }) => itemType === kind)?.itemWeight.at(-1)?.[0]);
  }

  /** The player comes to the demon god: nothing of an earlier fight counts. */
  resetData(): void {
    this.hurtList = [];
    this.hasRewardNum = this.myhurtValue = this.myRank = 0;
    this.auction.resetData();
  }

  private setTimes([start, end]: Period): void {
    this.openYaoTimes = start;
    this.endYaoTimes = end;
  }
}
