import { BaseClass } from '../../../core/BaseClass';
import { hasBit } from '../../../core/bits';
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

/** The money that pays for a gift pack. */
export const CostType = { gold: 1, ingots: 2 } as const;

/** A gift pack that players can buy. */
export interface GiftPackRow {
  id: number;
  activityId: number;
  name: string;
  /** The first item stands for the pack itself. The others are its contents. */
  reward: readonly Reward[];
  /** How many of the pack a player can buy; 0 for no limit. */
  limit: number;
  cost: number;
  /** One of `CostType`. */
  costType: number;
}

/** A reward for the money that the player recharges within a round. */
export interface LoopReVo {
  id: number;
  /** How much the player must recharge, in ingots. */
  rmb: number;
  items: readonly Reward[];
}

/** What one shake of the money tree costs and brings. A player can shake it some times each day. */
interface GoldTreeRow {
  /** Number of the shake on one day: 1 for the first. */
  id: number;
  /** The gold that the player gets. */
  reward: number;
  /** The price in ingots; 0 if the shake is free. */
  vocin: number;
  /** Above 1 for a special shake, which gives a multiple of the usual gold. */
  exploderate: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    FabaoGift: Table<GiftPackRow>;
    CycleRecharge: Table<LoopReVo>;
    GoldTree: Table<GoldTreeRow>;
  }
}

/**
 * When an activity is held (`timeType`): always from a certain day on, once for some days, never, or again in each cycle
 * of days.
 */
const TimeType = { fromDay: 0, once: 1, never: 2, inCycles: 3 } as const;
/** Seconds of a day. */
const DAY = 86_400;
/** The types of activities that have a special tab. */
export const TabType = { gifts: 1, funds: 2, levels: 3, daily: 4, loop: 20, tree: 21 } as const;
/** The types of all level races. */
const LEVEL_RACES = [3, 12, 13, 14, 15, 16, 17, 18, 19, 22];
/** The types of the funds, in the order of their tabs. */
export const FUND_TYPES = [1, 2, 3];

/** Whether an activity is a level race. */
export const isLevelRace = (type: number) => LEVEL_RACES.includes(type);

/** The activities of a new server: which are held today, and the player's progress in them. */
export class ServerStartActModel extends BaseClass {
  readonly races = new LevelRaces();
  readonly rankings = new RankRaces();
  /** The ingots that the player has recharged in the present round. */
  loopReNum = 0;
  /** The rewards of the present round that the player has claimed, with a bit for each. */
  loopGet = 0;
  /** Number of the next shake of the money tree; `undefined` until the server has sent it. */
  moneyTimes: number | undefined;
  /** How often the player can shake the tree today. */
  shakeTimes = 0;
  /** How many of each gift pack the player has bought, by the pack's id. */
  private readonly libaoDic = new Map<number, number>();

  /** The activities that are held today, in the order of their tabs. */
  getTabList(): CommercialActivityRow[] {
    return Object.values(ConfigData.ins().CommercialActivity)
      .filter((row) => row.sort !== 0 && this.isHeld(row))
      .sort((a, b) => a.sort - b.sort);
  }

  checkALLActivityEnd(): boolean {
    return this.getTabList().length === 0;
  }

  checkAllRedPoint(): boolean {
    return this.getTabList().some((row) => this.isTabRed(row));
  }

  /** Whether the player can claim a reward for his level. */
  checkLevelRedPoint(): boolean {
    return this.getTabList().some(
      ({ id, type }) => type === TabType.levels && this.races.checkRedByActId(id),
    );
  }

  /** Whether the tab of an activity has a red dot. */
  isTabRed({ id, type }: CommercialActivityRow): boolean {
    if (isLevelRace(type)) return this.races.checkRedByActId(id);
    if (type === TabType.funds) return this.hasFaBaoJiJinRed();
    if (type === TabType.daily) return DailyRechargeModel.ins().hasDayRecRed();
    return type === TabType.loop && this.hasLoopRecRed();
  }

  hasFaBaoJiJinRed(): boolean {
    return FUND_TYPES.some((type) => InvestModel.ins().getRedByType(type));
  }

  /** The server second at which an activity ends; 0 if it has no end. */
  endOf({ id, type, timeType, openTime: [firstDay = 1], duration }: CommercialActivityRow): number {
    const { openTime, openToday } = GConst.MY_LOGIN_INFO;
    const endAfter = (days: number) => openTime + DAY * (firstDay - 1 + days);
    if (type === TabType.loop) {
      const round = Math.floor((openToday - 1) / duration);
      return endAfter((round + 1) * duration);
    }
    // Level races end at midnight, not at the hour at which the server was opened.
    if (isLevelRace(type)) return Math.max(ActivityModel.ins().getOutTime(id), 0);
    const isRepeatedOffer = type === TabType.gifts && timeType !== TimeType.once;
    if (isRepeatedOffer || timeType === TimeType.fromDay) return 0;
    return endAfter(duration);
  }

  saveLibaoData(pack: number, count: number): void {
    this.libaoDic.set(pack, count);
  }

  /** How many of a gift pack the player has bought. */
  getLiBaoBuyNum(pack: number): number {
    return this.libaoDic.get(pack) ?? 0;
  }

  /** The gift packs of an activity. Those that the player has bought least come first. */
  getFaoBaoLiBaoAry(activityId: number): GiftPackRow[] {
    return [...allBy(ConfigData.ins().FabaoGift, { activityId })].sort(
      (a, b) => this.getLiBaoBuyNum(a.id) - this.getLiBaoBuyNum(b.id) || a.id - b.id,
    );
  }

  /** Whether the player has bought as many of a gift pack as he can. */
  isSoldOut({ id, limit }: GiftPackRow): boolean {
    return limit > 0 && this.getLiBaoBuyNum(id) >= limit;
  }

  get loopReData(): LoopReVo[] {
    return Object.values(ConfigData.ins().CycleRecharge).sort((a, b) => a.id - b.id);
  }

  /** The state of a reward for the present round of recharging, one of `TierState`. */
  stateOfLoop({ id, rmb }: LoopReVo): number {
    if (hasBit(this.loopGet, id - 1)) return TierState.claimed;
    return this.loopReNum >= rmb ? TierState.due : TierState.short;
  }

  hasLoopRecRed(): boolean {
    return this.loopReData.some((row) => this.stateOfLoop(row) === TierState.due);
  }

  getCfgMoney(shake: number): GoldTreeRow | undefined {
    return ConfigData.ins().GoldTree[shake];
  }

  /** How many shakes come before the next one with multiplied gold; 0 if it is the next shake, or there is none left. */
  getInBetWeenTimes(): number {
    const next = this.moneyTimes ?? 0;
    const multiplied = Object.values(ConfigData.ins().GoldTree)
      .filter(({ id, exploderate }) => exploderate > 1 && id >= next)
      .sort((a, b) => a.id - b.id);
    return multiplied.length > 0 ? multiplied[0].id - next : 0;
  }

  /** Whether an activity is held today, and the player may see it. */
  private isHeld({ id, type, funcOpen, timeType, duration, openTime }: CommercialActivityRow): boolean {
    if (funcOpen > 0 && !ViewOpenManager.ins().checkOpenByKey(funcOpen)) return false;
    if (type === TabType.levels && this.races.checkLevelEnd(id)) return false;
    const [firstDay = 1, lastDay = 0] = openTime;
    const today = GConst.MY_LOGIN_INFO.openToday;
    if (timeType === TimeType.fromDay) return today >= firstDay;
    if (timeType === TimeType.once) return today >= firstDay && today < firstDay + duration;
    if (timeType !== TimeType.inCycles) return false;
    // The last day of a cycle is day 0. The activity is always held on it.
    const dayOfCycle = today % duration;
    return dayOfCycle === 0 || (firstDay <= dayOfCycle && dayOfCycle <= lastDay);
  }
}
