import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { allBy, firstBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { type JsonObject, numberOf } from '../../../core/parseJson';
import { Lang } from '../../../core/texts/Lang';
import { daysAndClockText } from '../../../core/texts/times';
import type { Reward } from '../../../model/item/SItem';
import { measureOf, questionOf } from './measures';

/** An investment plan. The player pays once, and then gets a reward for each goal that he reaches. */
export interface InvestCostRow {
  id: number;
  /** What the player must improve for this plan, for example his login days. See `MEASURES`. */
  type: number;
  name: string;
  /** The price in ingots. */
  cost: number;
  /** The plan can be bought until this day, counted from the server's start. */
  limit: number;
  /** The window in which the player can work on the goals. */
  mid: number;
  /** The tab of the window `mid`. */
  subType: number;
  /** The page on this tab. */
  tab: number;
}

/** A reward of an investment plan. */
export interface SystemInvestRow {
  id: number;
  /** Type of the plan to which the reward belongs. */
  type: number;
  /** The value that the player must reach, for example a level or a number of days. */
  level: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    InvestCost: Table<InvestCostRow>;
    SystemInvest: Table<SystemInvestRow>;
  }
}

/** The states of a reward. The numbers are also the pages of the row's layout. */
export const RewardState = {
  /** The player has bought the plan, but hasn't reached the goal. */
  notReached: 0,
  claimable: 1,
  claimed: 2,
  /** The player hasn't bought the plan, and hasn't reached the goal. */
  notBought: 3,
  /** The player has reached the goal, but must buy the plan to get the reward. */
  reachedNotBought: 4,
} as const;

/** Seconds in a day. */
const DAY = 86_400;

const numbersOf = (value: unknown): number[] => (Array.isArray(value) ? value.map(numberOf) : []);

/** Data about investment plans: which ones the player has bought, and which rewards he has claimed. */
export class InvestModel extends BaseClass {
  /** Whether the server has sent the data about the player's plans. */
  hasPanelInfo = false;
  /** On which of his login days the player's plan for logins began. */
  loginDay = 0;
  /** Types of the bought plans. */
  private bought: readonly number[] = [];
  /** Ids of the claimed rewards. */
  private claimed: readonly number[] = [];
  /** Types of the plans that the player has looked at since he logged in. */
  private readonly seen = new Set<number>();

  /** Stores the data that the server has sent. */
  take({ invest, reward, loginDay }: JsonObject): void {
    this.bought = numbersOf(invest);
    this.claimed = numbersOf(reward);
    this.loginDay = numberOf(loginDay);
    this.hasPanelInfo = true;
  }

  /** All investment plans. Plans without a question are funds, which are sold in another window. */
  get tabList(): InvestCostRow[] {
    return Object.values(ConfigData.ins().InvestCost).filter(({ type }) => questionOf(type) !== '');
  }

  getCostOf(type: number): InvestCostRow | undefined {
    return firstBy(ConfigData.ins().InvestCost, { type });
  }

  getDataByType(type: number): readonly SystemInvestRow[] {
    return allBy(ConfigData.ins().SystemInvest, { type });
  }

  getIsBuy(type: number): boolean {
    return this.bought.includes(type);
  }

  isGetRewardById(id: number): boolean {
    return this.claimed.includes(id);
  }

  /** Whether the player has reached the goal for a reward. */
  isCanGet({ type, level }: SystemInvestRow): boolean {
    return measureOf(type, this.loginDay) >= level;
  }

  /** The state of a reward, see `RewardState`. */
  getState(row: SystemInvestRow): number {
    const isReached = this.isCanGet(row);
    if (!this.getIsBuy(row.type)) return isReached ? RewardState.reachedNotBought : RewardState.notBought;
    if (this.isGetRewardById(row.id)) return RewardState.claimed;
    return isReached ? RewardState.claimable : RewardState.notReached;
  }

  /** Whether the player can claim any reward of a plan. */
  getRedByType(type: number): boolean {
    return this.getDataByType(type).some((row) => this.getState(row) === RewardState.claimable);
  }

  /** Whether a plan is still shown: the player can buy it, or has bought it and still has rewards to claim. */
  theTabhas(row: InvestCostRow): boolean {
    if (!this.getIsBuy(row.type)) return this.isInBuyTime(row);
    return this.getDataByType(row.type).some(({ id }) => !this.isGetRewardById(id));
  }

  isInBuyTime(row: InvestCostRow): boolean {
    return GConst.MY_LOGIN_INFO.serverTime < this.saleEnd(row);
  }

  /** The plans that are shown as tabs now. */
  getTabs(): InvestCostRow[] {
    if (!this.hasPanelInfo) return [];
    return this.tabList.filter((row) => this.isOpen(row) && this.theTabhas(row));
  }

  /**
   * Whether the tab of a plan has a red dot: there is a reward to claim, or a plan for sale that the player hasn't
   * looked at yet.
   */
  isTabRed({ type }: InvestCostRow): boolean {
    return this.getRedByType(type) || (!this.getIsBuy(type) && !this.seen.has(type));
  }

  /** Stores that the player has looked at a plan. Returns true if it was the first time. */
  markSeen(type: number): boolean {
    if (this.seen.has(type)) return false;
    this.seen.add(type);
    return true;
  }

  /**
   * When the sale of a plan ends, in Unix seconds: of the first shown plan that the player hasn't bought. 0 if there
   * is none.
   */
  get investTimes(): number {
    const firstOffer = this.getTabs().find(({ type }) => !this.getIsBuy(type));
    return firstOffer ? this.saleEnd(firstOffer) : 0;
  }

  /** When the sale of a plan ends, in Unix seconds. */
  saleEnd({ limit }: InvestCostRow): number {
    return GConst.MY_LOGIN_INFO.openTime + limit * DAY;
  }

  hasRed(): boolean {
    return this.getTabs().some((row) => this.isTabRed(row));
  }

  hasInvestIcon(): boolean {
    return this.getTabs().length > 0;
  }

  /** The text below the icon with the time until the sale ends; '' if no plan is for sale. */
  getInvestStr(): string {
    const secondsLeft = this.investTimes - GConst.MY_LOGIN_INFO.serverTime;
    if (secondsLeft <= 0) return '';
    return secondsLeft >= DAY ? `${Math.floor(secondsLeft / DAY)}天后结束` : daysAndClockText(secondsLeft);
  }

  /** The question that the player must confirm before he buys a plan. */
  getQuestion({ type, cost }: InvestCostRow): string {
    return Lang.get(questionOf(type), cost);
  }

  /** Opens the window in which the player can work on the goals of a plan. */
  openWin({ mid, subType }: InvestCostRow): void {
    ViewOpenManager.ins().onShowPanel(mid, subType, { tab: subType });
  }

  private isOpen({ mid, subType }: InvestCostRow): boolean {
    return ViewOpenManager.ins().isOpenByWinId(mid, subType);
  }
}
