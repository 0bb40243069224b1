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

/** An investment plan. The player buys it once, and gets rewards for his progress. */
export interface InvestCostRow {
  id: number;
  /** What the plan measures: a key of `MEASURES`. */
  type: number;
  name: string;
  /** The price in ingots. */
  cost: number;
  /** The last server day on which the plan is sold. */
  limit: number;
  /** The window in which the player can make progress. */
  mid: number;
  /** The tab of the window `mid`. */
  subType: number;
  /** The page on this tab. */
  tab: number;
}

/** A reward of an investment plan. */
export interface SystemInvestRow {
  id: number;
  /** The type of the plan. */
  type: number;
  /** The value that the player must reach. */
  level: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    InvestCost: Table<InvestCostRow>;
    SystemInvest: Table<SystemInvestRow>;
  }
}

/** The states of a reward. They are also pages of its layout. */
export const RewardState = {
  /** The plan is bought, but the player hasn't reached the value yet. */
  notReached: 0,
  claimable: 1,
  claimed: 2,
  /** The plan isn't bought, and the player hasn't reached the value. */
  notBought: 3,
  /** The player could claim the reward if he had bought the plan. */
  reachedNotBought: 4,
} as const;

/** Seconds in a day. */
const DAY = 86_400;

const numbersOf = (value: unknown): number[] => (Array.isArray(value) ? value.map(numberOf) : []);

/** The investment plans that the player has bought, and the rewards that he has claimed. */
export class InvestModel extends BaseClass {
  /** Whether the server has sent the player's plans. */
  hasPanelInfo = false;
  /** The number of the player's login day on which the plan of login days began. */
  loginDay = 0;
  /** Types of the bought plans. */
  private bought: readonly number[] = [];
  /** Ids of the claimed rewards. */
  private claimed: readonly number[] = [];
  /** Types of the plans whose tab the player has opened since the login. */
  private readonly seen = new Set<number>();

  /** Takes over the data of the server. */
  take({ invest, reward, loginDay }: JsonObject): void {
    this.bought = numbersOf(invest);
    this.claimed = numbersOf(reward);
    this.loginDay = numberOf(loginDay);
    this.hasPanelInfo = true;
  }

  /** All plans of the window. Funds are sold elsewhere. */
  get tabList(): InvestCostRow[] {
    return Object.values(ConfigData.ins().InvestCost).filter(({ type }) => questionOf(type) !== '');
  }

  getCostOf(type: number): InvestCostRow | undefined {
    return firstBy(ConfigData.ins().InvestCost, { type });
  }

  /** The rewards of a plan. */
  getDataByType(type: number): readonly SystemInvestRow[] {
    return allBy(ConfigData.ins().SystemInvest, { type });
  }

  /** Whether the player has bought a plan. */
  getIsBuy(type: number): boolean {
    return this.bought.includes(type);
  }

  /** Whether the player has claimed a reward. */
  isGetRewardById(id: number): boolean {
    return this.claimed.includes(id);
  }

  /** Whether the player has reached the value for a reward. */
  isCanGet({ type, level }: SystemInvestRow): boolean {
    return measureOf(type, this.loginDay) >= level;
  }

  /** Returns a value of `RewardState`. */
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

  /** Whether a plan still has a tab: it can be bought, or it is bought and not all of its rewards are claimed. */
  theTabhas(row: InvestCostRow): boolean {
    if (!this.getIsBuy(row.type)) return this.isInBuyTime(row);
    return this.getDataByType(row.type).some(({ id }) => !this.isGetRewardById(id));
  }

  isInBuyTime(row: InvestCostRow): boolean {
    return GConst.MY_LOGIN_INFO.serverTime < this.saleEnd(row);
  }

  /** The plans that have a tab now. */
  getTabs(): InvestCostRow[] {
    if (!this.hasPanelInfo) return [];
    return this.tabList.filter((row) => this.isOpen(row) && this.theTabhas(row));
  }

  /** Whether the tab of a plan has a red dot: for a reward, or because the player hasn't looked at the offer yet. */
  isTabRed({ type }: InvestCostRow): boolean {
    return this.getRedByType(type) || (!this.getIsBuy(type) && !this.seen.has(type));
  }

  /** Remembers that the player has looked at a plan. Returns whether it was the first time. */
  markSeen(type: number): boolean {
    if (this.seen.has(type)) return false;
    this.seen.add(type);
    return true;
  }

  /** When the sale of the first plan ends that the player hasn't bought, in server seconds; 0 if there is none. */
  get investTimes(): number {
    const firstOffer = this.getTabs().find(({ type }) => !this.getIsBuy(type));
    return firstOffer ? this.saleEnd(firstOffer) : 0;
  }

  /** When the sale of a plan ends, in server seconds. */
  saleEnd({ limit }: InvestCostRow): number {
    return GConst.MY_LOGIN_INFO.openTime + limit * DAY;
  }

  hasRed(): boolean {
    return this.getTabs().some((row) => this.isTabRed(row));
  }

  hasInvestIcon(): boolean {
    return this.getTabs().length > 0;
  }

  /** The countdown below the icon; '' if nothing is on sale. */
  getInvestStr(): string {
    const secondsLeft = this.investTimes - GConst.MY_LOGIN_INFO.serverTime;
    if (secondsLeft <= 0) return '';
    return secondsLeft >= DAY ? `${Math.floor(secondsLeft / DAY)}天后结束` : daysAndClockText(secondsLeft);
  }

  /** The question before the player buys a plan. */
  getQuestion({ type, cost }: InvestCostRow): string {
    return Lang.get(questionOf(type), cost);
  }

  /** Opens the window in which the player can make progress for a plan. */
  openWin({ mid, subType }: InvestCostRow): void {
    ViewOpenManager.ins().onShowPanel(mid, subType, { tab: subType });
  }

  private isOpen({ mid, subType }: InvestCostRow): boolean {
    return ViewOpenManager.ins().isOpenByWinId(mid, subType);
  }
}
