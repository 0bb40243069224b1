import { BaseClass } from '../../core/BaseClass';
import { hasBit } from '../../core/bits';
import { ConfigData } from '../../core/ConfigData';
import type { JsonObject } from '../../core/parseJson';
import { serverNow } from '../../core/serverDate';
import { ActivityModel } from '../../model/day/ActivityModel';
import { RoleModel } from '../../model/role/RoleModel';
import { M2666Server } from '../../net/M2666Server';
import {
  type LevelAward,
  type LevelGiftRow,
  type OfflineInfo,
  type OnlineInfo,
  readBoxes,
  readOffline,
  readOnline,
  type SignBox,
  type SignRow,
} from './records';

/** Types and sub-types of the questions: what begins anew each day, and what doesn't. */
const SIGN_INS = [
  [29, 2],
  [29, 4],
] as const;
const ONLINE = [6, 1] as const;
const DAYS = [140, 1] as const;

const MOST_BOXES = 6;
const TURN = 1;

function ask(...questions: (readonly [type: number, sub: number])[]): void {
  for (const question of questions) M2666Server.ins().ask(...question);
}

/** Whether the player has reached what a level gift asks for. */
export function isReached({ type, conditon }: LevelGiftRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return conditon <= (type === TURN ? zslevel : level);
}

/** The daily rewards: signing in, levels, time online and time away. */
export class BenefitsModel extends BaseClass {
  /** Today's reward has been taken a second time. */
  again = false;
  /** Days signed this month, today included once it is. */
  checkCount = 0;
  curMonth = 0;
  isSignin = 0;
  /** Chests that could be opened when their list came. */
  isHaveReward = 0;
  awardData: readonly SignBox[] = [];

  onlineData: { data: OnlineInfo; dateTime: number } | null = null;
  talk: OfflineInfo | null = null;
  levelAwardData = 0;
  levelAwardArr: readonly LevelAward[] = [];

  isSignReq = false;
  isLevelReq = false;

  /** The first questions of a session. */
  getAllDataFromService(): void {
    ask([144, 2], [144, 1], ...SIGN_INS, [142, 1], ONLINE, [143, 1], [5, 1]);
  }

  askForSignIns(): void {
    ask(...SIGN_INS);
  }

  /** What a new day has changed. */
  askForToday(): void {
    ask(...SIGN_INS, ONLINE, DAYS);
  }

  setSignInfo({ again, signin, month, isSignin }: JsonObject): void {
    this.again = Boolean(Number(again));
    this.checkCount = Number(signin) || 0;
    this.curMonth = Number(month) || 0;
    this.isSignin = Number(isSignin) || 0;
  }

  setAwardData(list: readonly unknown[]): void {
    this.awardData = readBoxes(list).slice(0, MOST_BOXES);
    this.isHaveReward = this.awardData.filter(
      ({ flag, sign_day }) => flag <= 0 && this.checkCount >= sign_day,
    ).length;
    this.isSignReq = true;
  }

  setOnlineInfo(info: JsonObject): void {
    this.onlineData = { data: readOnline(info), dateTime: serverNow() };
  }

  setOfflineData(info: JsonObject): void {
    this.talk = readOffline(info);
  }

  setLevelAwardData(word: number): void {
    this.levelAwardData = word;
    this.initLevelAwardConfig();
    this.isLevelReq = true;
  }

  /** Rows still to be had come first. */
  initLevelAwardConfig(): void {
    this.levelAwardArr = Object.values(ConfigData.ins().LevelGift)
      .sort((one, other) => one.index - other.index)
      .map((row, i): LevelAward => ({ ...row, target: hasBit(this.levelAwardData, i) ? 1 : 0 }))
      .sort(this.compareIndexAndTarget);
  }

  compareIndexAndTarget(one: LevelAward, other: LevelAward): number {
    return one.target - other.target || one.index - other.index;
  }

  getLocalConfig(): SignRow[] {
    return Object.values(ConfigData.ins().Sign);
  }

  /** The reward of a day of the month, counted from 0. */
  getConfigById(i: number): SignRow | undefined {
    return ConfigData.ins().Sign[i + 1];
  }

  /** Seconds online today. */
  get onlineTime(): number {
    const { onlineData } = this;
    return onlineData ? onlineData.data.online + serverNow() - onlineData.dateTime : 0;
  }

  /** Seconds until the next gift for it can be taken; Infinity when none is left to wait for. */
  get onlineWait(): number {
    const waits = (this.onlineData?.data.price ?? []).map(({ needtime }) => needtime - this.onlineTime);
    return Math.min(...waits.filter((wait) => wait > 0));
  }

  hasSignInRed(): boolean {
    if (!this.isSignReq) return false;
    if (!this.isSignin || this.isHaveReward > 0) return true;
    return !this.again && ActivityModel.ins().todayMoney > 0;
  }

  hasLevelAwardRed(): boolean {
    return this.isLevelReq && this.levelAwardArr.some((row) => row.target === 0 && isReached(row));
  }

  hasOnlineAwardRed(): boolean {
    const { onlineData, onlineTime } = this;
    if (!onlineData) return false;
    const { flag, price } = onlineData.data;
    return price.some(({ type, needtime }) => onlineTime >= needtime && !hasBit(flag, type - 1));
  }

  hasOfflineRed(): boolean {
    return this.talk !== null && (this.talk.double > 0 || this.talk.treble > 0);
  }

  /** Something of all that waits for the player. */
  hasRed(): boolean {
    return this.hasSignInRed() || this.hasLevelAwardRed() || this.hasOnlineAwardRed() || this.hasOfflineRed();
  }
}
