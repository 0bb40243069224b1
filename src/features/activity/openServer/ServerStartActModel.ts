import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { allBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ActivityModel, type CommercialActivityRow } from '../../../model/day/ActivityModel';
import type { Reward } from '../../../model/item/SItem';
import { InvestModel } from '../../welfare/invest/InvestModel';
import { DailyRechargeModel, TierState } from '../../welfare/recharge/DailyRechargeModel';
import { LevelRaces } from './LevelRaces';
import { RankRaces } from './rankRaces';

export interface GiftPackRow {
  id: number;
  activityId: number;
  name: string;
  /** The pack itself, then what is in it. */
  reward: readonly Reward[];
  /** How many one player can buy; 0 for any number. */
  limit: number;
  cost: number;
  /** 1 for gold, 2 for ingots. */
  costType: number;
}

/** A reward for recharging so many ingots before the count begins anew. */
export interface LoopReVo {
  id: number;
  rmb: number;
  items: readonly Reward[];
}

interface GoldTreeRow {
  /** The how manieth shake of the day. */
  id: number;
  reward: number;
  /** In ingots. */
  vocin: number;
  /** Above 1 it pays more than others. */
  exploderate: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    FabaoGift: Table<GiftPackRow>;
    CycleRecharge: Table<LoopReVo>;
    GoldTree: Table<GoldTreeRow>;
  }
}

const TimeType = { from: 0, once: 1, never: 2, again: 3 } as const;
const DAY = 86_400;
/** Kinds of tabs. */
export const TabType = { gifts: 1, funds: 2, levels: 3, daily: 4, loop: 20, tree: 21 } as const;
const RACES = [3, 12, 13, 14, 15, 16, 17, 18, 19, 22];
export const FUND_TYPES = [1, 2, 3];

export const isRace = (type: number) => RACES.includes(type);

/** Races and offers of a new server: which are held today, and how the player stands in them. */
export class ServerStartActModel extends BaseClass {
  readonly races = new LevelRaces();
  readonly rankings = new RankRaces();
  /** Ingots recharged in this round, and its rewards that were taken, a bit for each. */
  loopReNum = 0;
  loopGet = 0;
  /** The next shake of the gold tree, and how many there are today; unknown until the server tells it. */
  moneyTimes: number | undefined;
  shakeTimes = 0;
  private readonly libaoDic = new Map<number, number>();

  /** What is held today, in the order of the tabs. */
  getTabList(): CommercialActivityRow[] {
    return Object.values(ConfigData.ins().CommercialActivity)
      .filter((row) => row.sort !== 0 && this.isHeld(row))
      .sort((one, other) => one.sort - other.sort);
  }

  checkALLActivityEnd(): boolean {
    return this.getTabList().length === 0;
  }

  checkAllRedPoint(): boolean {
    return this.getTabList().some((row) => this.isTabRed(row));
  }

  /** A race to a level has something to give. */
  checkLevelRedPoint(): boolean {
    return this.getTabList().some(
      ({ id, type }) => type === TabType.levels && this.races.checkRedByActId(id),
    );
  }

  isTabRed({ id, type }: CommercialActivityRow): boolean {
    if (isRace(type)) return this.races.checkRedByActId(id);
    if (type === TabType.funds) return this.hasFaBaoJiJinRed();
    if (type === TabType.daily) return DailyRechargeModel.ins().hasDayRecRed();
    return type === TabType.loop && this.hasLoopRecRed();
  }

  hasFaBaoJiJinRed(): boolean {
    return FUND_TYPES.some((type) => InvestModel.ins().getRedByType(type));
  }

  /** The second at which an activity ends; 0 for one that stays. */
  endOf({ id, type, timeType, openTime: [first = 1], duration }: CommercialActivityRow): number {
    const { openTime, openToday } = GConst.MY_LOGIN_INFO;
    const endAfter = (days: number) => openTime + DAY * (first - 1 + days);
    if (type === TabType.loop) return endAfter((Math.floor((openToday - 1) / duration) + 1) * duration);
    // Level races end with a day of the calendar.
    if (isRace(type)) return Math.max(ActivityModel.ins().getOutTime(id), 0);
    // Offers that come again stay open until they are gone.
    if (type === TabType.gifts && timeType !== TimeType.once) return 0;
    return timeType === TimeType.from ? 0 : endAfter(duration);
  }

  // Gift packs

  saveLibaoData(gift: number, times: number): void {
    this.libaoDic.set(gift, times);
  }

  getLiBaoBuyNum(gift: number): number {
    return this.libaoDic.get(gift) ?? 0;
  }

  /** The packs of an activity: those bought least come first. */
  getFaoBaoLiBaoAry(activityId: number): GiftPackRow[] {
    return [...allBy(ConfigData.ins().FabaoGift, { activityId })].sort(
      (one, other) => this.getLiBaoBuyNum(one.id) - this.getLiBaoBuyNum(other.id) || one.id - other.id,
    );
  }

  isSoldOut({ id, limit }: GiftPackRow): boolean {
    return limit > 0 && this.getLiBaoBuyNum(id) >= limit;
  }

  // Recharging in rounds

  get loopReData(): LoopReVo[] {
    return Object.values(ConfigData.ins().CycleRecharge).sort((one, other) => one.id - other.id);
  }

  stateOfLoop({ id, rmb }: LoopReVo): number {
    if ((this.loopGet >>> (id - 1)) & 1) return TierState.claimed;
    return this.loopReNum >= rmb ? TierState.due : TierState.short;
  }

  hasLoopRecRed(): boolean {
    return this.loopReData.some((row) => this.stateOfLoop(row) === TierState.due);
  }

  // The gold tree

  getCfgMoney(shake: number): GoldTreeRow | undefined {
    return ConfigData.ins().GoldTree[shake];
  }

  /** Shakes until one that pays more; 0 when that is the next, or none is left. */
  getInBetWeenTimes(): number {
    const next = this.moneyTimes ?? 0;
    const better = Object.values(ConfigData.ins().GoldTree)
      .filter(({ id, exploderate }) => exploderate > 1 && id >= next)
      .sort((one, other) => one.id - other.id);
    return better.length > 0 ? better[0].id - next : 0;
  }

  private isHeld(row: CommercialActivityRow): boolean {
    const { id, type, funcOpen, timeType, duration, openTime } = row;
    const [first = 1, last = 0] = openTime;
    const today = GConst.MY_LOGIN_INFO.openToday;
    if (funcOpen > 0 && !ViewOpenManager.ins().checkOpenByKey(funcOpen)) return false;
    if (type === TabType.levels && this.races.checkLevelEnd(id)) return false;
    if (timeType === TimeType.from) return today >= first;
    if (timeType === TimeType.once) return today >= first && today < first + duration;
    if (timeType !== TimeType.again) return false;
    const day = today % duration;
    return day === 0 || (first <= day && day <= last);
  }
}
