import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { BagModel } from '../../../model/item/BagModel';
import type { DailyTreasure, TreasureGood, TreasureLog } from './records';

/** Row of `CommonParams`: how many draws the server's hoard allows. */
const HOARD = 129;
/** What may be bought at once of a thing without a limit. */
const MOST_AT_ONCE = 999;

/** The commercial activity that the hunt is. */
export const TREASURE_HUNT = 9001;

/** A great prize, and how many there are of it. */
type Prize = readonly [itemId: number, total: number];

/** How the hunt for treasure goes, on the whole server and for the player. */
export class TreasureModel extends BaseClass {
  readonly bagmax = 300;
  TreasureAllCount = 0;
  /** Points of the player, his draws today, and his fortune. */
  integral = 0;
  dailyCount = 0;
  fortune = 0;
  /** Rewards of the day that were taken. */
  rewards: readonly number[] = [];
  /** How many times each thing of the shop was bought. */
  buyRewards: ReadonlyMap<number, number> = new Map();
  allRecords: readonly TreasureLog[] = [];
  myRecords: readonly TreasureLog[] = [];
  /** How many of each great prize have been won. */
  itemCount: ReadonlyMap<number, number> = new Map();
  /** What was last told about rewards of the day. */
  isRed = false;
  private prizes: Prize[] | null = null;

  /** Draws that the hoard lasts for. */
  get hoard(): number {
    return ConfigData.ins().CommonParams[HOARD]?.Params?.[0] ?? 0;
  }

  getItemCount(itemId: number): number {
    return this.itemCount.get(itemId) ?? 0;
  }

  /** Free cells of the treasure bag. */
  getBagCount(): number {
    return this.bagmax - BagModel.ins().getConItemGridNum(BagModel.ID_TREASURE);
  }

  isClaimable({ id, drawTime }: DailyTreasure): boolean {
    return this.dailyCount >= drawTime && !this.rewards.includes(id);
  }

  redReward(): boolean {
    return Object.values(ConfigData.ins().TreasureDaily).some((row) => this.isClaimable(row));
  }

  /** The great prizes in their order; one that several rows name is one. */
  getItemList(): readonly Prize[] {
    if (this.prizes) return this.prizes;
    const totals = new Map<number, number>();
    const rows = Object.values(ConfigData.ins().TreasureShow).sort((one, other) => one.sort - other.sort);
    for (const { reward, number } of rows) totals.set(reward, (totals.get(reward) ?? 0) + number);
    this.prizes = [...totals];
    return this.prizes;
  }

  /** Draws that the last reward of the day takes. */
  getMaxCount(): number {
    return Math.max(0, ...Object.values(ConfigData.ins().TreasureDaily).map(({ drawTime }) => drawTime));
  }

  getTypeShop(type: number): readonly TreasureGood[] {
    return allBy(ConfigData.ins().TreasureChange, { type });
  }

  /** How many times something can still be bought. */
  remaining({ id, limitBuy }: TreasureGood): number {
    return limitBuy > 0 ? Math.max(limitBuy - (this.buyRewards.get(id) ?? 0), 0) : MOST_AT_ONCE;
  }
}
