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

/** Something to invest in. */
export interface InvestCostRow {
  id: number;
  type: number;
  name: string;
  /** In ingots. */
  cost: number;
  /** The last day of the server on which it is sold. */
  limit: number;
  /** Where the player gets ahead with what it measures: a window, its tab and the tab within. */
  mid: number;
  subType: number;
  tab: number;
}

export interface SystemInvestRow {
  id: number;
  type: number;
  /** What the measure of its type has to reach. */
  level: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    InvestCost: Table<InvestCostRow>;
    SystemInvest: Table<SystemInvestRow>;
  }
}

export const RowState = { bought: 0, due: 1, claimed: 2, closed: 3, wouldBeDue: 4 } as const;

const DAY = 86_400;

const numbersOf = (value: unknown): number[] => (Array.isArray(value) ? value.map(numberOf) : []);

/** What the player has invested in, and what has come of it. */
export class InvestModel extends BaseClass {
  hasPanelInfo = false;
  /** The login day from which the plan of login days counts. */
  loginDay = 0;
  private bought: readonly number[] = [];
  private claimed: readonly number[] = [];
  /** Plans whose tab was opened. */
  private readonly seen = new Set<number>();

  take({ invest, reward, loginDay }: JsonObject): void {
    this.bought = numbersOf(invest);
    this.claimed = numbersOf(reward);
    this.loginDay = numberOf(loginDay);
    this.hasPanelInfo = true;
  }

  /** The plans, without the funds. */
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

  isCanGet({ type, level }: SystemInvestRow): boolean {
    return measureOf(type, this.loginDay) >= level;
  }

  getState(row: SystemInvestRow): number {
    if (!this.getIsBuy(row.type)) return this.isCanGet(row) ? RowState.wouldBeDue : RowState.closed;
    if (this.isGetRewardById(row.id)) return RowState.claimed;
    return this.isCanGet(row) ? RowState.due : RowState.bought;
  }

  /** Something of it can be taken. */
  getRedByType(type: number): boolean {
    return this.getDataByType(type).some((row) => this.getState(row) === RowState.due);
  }

  /** It is still sold, or still has something to give. */
  theTabhas(row: InvestCostRow): boolean {
    if (!this.getIsBuy(row.type)) return this.isInBuyTime(row);
    return this.getDataByType(row.type).some(({ id }) => !this.isGetRewardById(id));
  }

  isInBuyTime(row: InvestCostRow): boolean {
    return GConst.MY_LOGIN_INFO.serverTime < this.saleEnd(row);
  }

  /** The plans that the player sees. */
  getTabs(): InvestCostRow[] {
    if (!this.hasPanelInfo) return [];
    return this.tabList.filter((row) => this.isOpen(row) && this.theTabhas(row));
  }

  /** Its tab has a red mark: for a reward, or because it was never looked at. */
  isTabRed({ type }: InvestCostRow): boolean {
    return this.getRedByType(type) || (!this.getIsBuy(type) && !this.seen.has(type));
  }

  /** True the first time. */
  see(type: number): boolean {
    if (this.seen.has(type)) return false;
    this.seen.add(type);
    return true;
  }

  /** The end of the sale of the first plan that isn't bought; 0 for none. */
  get investTimes(): number {
    const next = this.getTabs().find(({ type }) => !this.getIsBuy(type));
    return next ? this.saleEnd(next) : 0;
  }

  saleEnd({ limit }: InvestCostRow): number {
    return GConst.MY_LOGIN_INFO.openTime + limit * DAY;
  }

  hasRed(): boolean {
    return this.getTabs().some((row) => this.isTabRed(row));
  }

  hasInvestIcon(): boolean {
    return this.getTabs().length > 0;
  }

  /** How long the icon says that something is still sold. */
  getInvestStr(): string {
    const left = this.investTimes - GConst.MY_LOGIN_INFO.serverTime;
    if (left <= 0) return '';
    return left >= DAY ? `${Math.floor(left / DAY)}天后结束` : daysAndClockText(left);
  }

  /** The question before a plan is bought. */
  getQuestion({ type, cost }: InvestCostRow): string {
    return Lang.get(questionOf(type), cost);
  }

  /** Leads to where the player gets ahead with a plan. */
  openWin({ mid, subType }: InvestCostRow): void {
    ViewOpenManager.ins().onShowPanel(mid, subType, { tab: subType });
  }

  private isOpen({ mid, subType }: InvestCostRow): boolean {
    return ViewOpenManager.ins().isOpenByWinId(mid, subType);
  }
}
