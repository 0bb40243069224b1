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
  LevelGiftType,
  type OfflineInfo,
  type OnlineInfo,
  readBoxes,
  readOffline,
  readOnline,
  type SignBox,
  type SignRow,
} from './records';

/** Type and sub-type of a message that asks the server for data. */
type Request = readonly [type: number, sub: number];

const SIGN_INS: Request = [29, 2];
const CHESTS: Request = [29, 4];
const ONLINE_GIFTS: Request = [6, 1];
const OFFLINE_REWARD: Request = [143, 1];
const LEVEL_GIFTS: Request = [142, 1];
const FIRST_SEVEN_DAYS: Request = [140, 1];

const MAX_CHESTS = 6;

function send(...requests: Request[]): void {
  for (const request of requests) M2666Server.ins().ask(...request);
}

/** Whether the player has reached the level or reincarnation level that a gift requires. */
export function isReached({ type, conditon }: LevelGiftRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return conditon <= (type === LevelGiftType.reincarnation ? zslevel : level);
}

/** Data about the daily rewards: sign-ins, gifts for levels and for time online, and the reward for time offline. */
export class BenefitsModel extends BaseClass {
  /** Whether the player has claimed today's sign-in reward a second time. */
  again = false;
  /** How often the player has signed in this month, including today. */
  checkCount = 0;
  /** The month to which the sign-ins belong; 1 is January. */
  curMonth = 0;
  /** 1 if the player has signed in today. */
  isSignin = 0;
  awardData: readonly SignBox[] = [];

  /** The gifts for time online. `dateTime` says when the server sent them, in Unix seconds. */
  onlineData: { data: OnlineInfo; dateTime: number } | null = null;
  /** The reward for time offline; null if there is none. */
  talk: OfflineInfo | null = null;
  /** The claimed level gifts: one bit for each gift, in the order of the table. */
  levelAwardData = 0;
  levelAwardArr: readonly LevelAward[] = [];

  /** Whether the server has sent the chests. */
  isSignReq = false;
  /** Whether the server has sent the level gifts. */
  isLevelReq = false;

  /**
   * Asks the server for all data about daily rewards after the player has entered the game. The answers to the types
   * 144 and 5 aren't used.
   */
  getAllDataFromService(): void {
    send([144, 2], [144, 1], SIGN_INS, CHESTS, LEVEL_GIFTS, ONLINE_GIFTS, OFFLINE_REWARD, [5, 1]);
  }

  askForSignIns(): void {
    send(SIGN_INS, CHESTS);
  }

  /** Asks for all data that change when a new day begins. */
  askForToday(): void {
    send(SIGN_INS, CHESTS, ONLINE_GIFTS, FIRST_SEVEN_DAYS);
  }

  setSignInfo({ again, signin, month, isSignin }: JsonObject): void {
    this.again = Boolean(Number(again));
    this.checkCount = Number(signin) || 0;
    this.curMonth = Number(month) || 0;
    this.isSignin = Number(isSignin) || 0;
  }

  setAwardData(list: readonly unknown[]): void {
    this.awardData = readBoxes(list).slice(0, MAX_CHESTS);
    this.isSignReq = true;
  }

  /** Number of chests that the player can open. */
  get isHaveReward(): number {
    return this.awardData.filter((chest) => this.canOpen(chest)).length;
  }

  /** Whether the player can open a chest: he has signed in often enough, and hasn't opened it yet. */
  canOpen({ flag, sign_day }: SignBox): boolean {
    return flag <= 0 && this.checkCount >= sign_day;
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

  /** Lists the level gifts. Claimed ones come last. */
  initLevelAwardConfig(): void {
    this.levelAwardArr = Object.values(ConfigData.ins().LevelGift)
      .sort((a, b) => a.index - b.index)
      .map((row, i): LevelAward => ({ ...row, target: hasBit(this.levelAwardData, i) ? 1 : 0 }))
      .sort(this.compareIndexAndTarget);
  }

  compareIndexAndTarget(a: LevelAward, b: LevelAward): number {
    return a.target - b.target || a.index - b.index;
  }

  /** The rewards for all sign-ins of a month, in their order. */
  getLocalConfig(): SignRow[] {
    return Object.values(ConfigData.ins().Sign);
  }

  /** The reward for the sign-in with index `i`; 0 is the first one of the month. */
  getConfigById(i: number): SignRow | undefined {
    return ConfigData.ins().Sign[i + 1];
  }

  /** Seconds that the player has been online today. */
  get onlineTime(): number {
    const { onlineData } = this;
    return onlineData ? onlineData.data.online + serverNow() - onlineData.dateTime : 0;
  }

  /** Seconds until the player has been online long enough for the next gift; infinite if there is no further gift. */
  get secondsToNextGift(): number {
    const gifts = this.onlineData?.data.price ?? [];
    const secondsLeft = gifts.map(({ needtime }) => needtime - this.onlineTime);
    return Math.min(...secondsLeft.filter((seconds) => seconds > 0));
  }

  /**
   * Whether the tab of sign-ins shows a red dot: the player can sign in, open a chest, or claim today's reward again.
   */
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

  /** Whether the player can claim any of the daily rewards. */
  hasRed(): boolean {
    return this.hasSignInRed() || this.hasLevelAwardRed() || this.hasOnlineAwardRed() || this.hasOfflineRed();
  }
}
