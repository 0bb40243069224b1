import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { BagModel } from '../../../model/item/BagModel';
import type { DailyTreasure, TreasureGood, TreasureLog } from './records';

/** Row of `CommonParams` with the number of draws that the whole server can make. */
const SERVER_DRAWS_ROW = 129;
/** How many of an item without a limit the player can buy at once. */
const MAX_AT_ONCE = 999;

/** Id of the treasure hunt among the commercial activities. */
export const TREASURE_HUNT = 9001;

/** A grand prize, and how many of it the whole server can win. */
type Prize = readonly [itemId: number, total: number];

/** The state of the treasure hunt (a lottery in which players draw items), for the whole server and for the player. */
export class TreasureModel extends BaseClass {
  /** Number of cells in the treasure bag. */
  readonly bagmax = 300;
  /** Draws that the whole server has made. */
  TreasureAllCount = 0;
  /** The player's treasure points. */
  integral = 0;
  /** The player's draws today. */
  dailyCount = 0;
  /** Id of the player's fortune today, which is a word about his luck. */
  fortune = 0;
  /** Ids of the day's rewards that the player has claimed. */
  rewards: readonly number[] = [];
  /** How many times the player has bought each item of the points shop, by its row. */
  buyRewards: ReadonlyMap<number, number> = new Map();
  allRecords: readonly TreasureLog[] = [];
  myRecords: readonly TreasureLog[] = [];
  /** How many of each grand prize have been won, by item id. */
  itemCount: ReadonlyMap<number, number> = new Map();
  /** Whether a reward of the day could be claimed when `UPDATA_RED_TREASURE` was last announced. */
  isRed = false;
  private prizes: Prize[] | null = null;

  /** The number of draws that the whole server can make. */
  get maxServerDraws(): number {
    return ConfigData.ins().CommonParams[SERVER_DRAWS_ROW]?.Params?.[0] ?? 0;
  }

  /** How many of a grand prize have been won. */
  getItemCount(itemId: number): number {
    return this.itemCount.get(itemId) ?? 0;
  }

  /** Number of free cells in the treasure bag. */
  getBagCount(): number {
    return this.bagmax - BagModel.ins().getConItemGridNum(BagModel.ID_TREASURE);
  }

  isClaimable({ id, drawTime }: DailyTreasure): boolean {
    return this.dailyCount >= drawTime && !this.rewards.includes(id);
  }

  /** Whether the player can claim a reward for today's draws. */
  redReward(): boolean {
    return Object.values(ConfigData.ins().TreasureDaily).some((row) => this.isClaimable(row));
  }

  /** The grand prizes in the order in which they are shown. Rows with the same item are added together. */
  getItemList(): readonly Prize[] {
    if (this.prizes) return this.prizes;
    const totals = new Map<number, number>();
    const rows = Object.values(ConfigData.ins().TreasureShow).sort((a, b) => a.sort - b.sort);
    for (const { reward, number } of rows) totals.set(reward, (totals.get(reward) ?? 0) + number);
    this.prizes = [...totals];
    return this.prizes;
  }

  /** How many draws the last reward of the day needs. */
  getMaxCount(): number {
    return Math.max(0, ...Object.values(ConfigData.ins().TreasureDaily).map(({ drawTime }) => drawTime));
  }

  /** The goods of a tab of the points shop. */
  getTypeShop(type: number): readonly TreasureGood[] {
    return allBy(ConfigData.ins().TreasureChange, { type });
  }

  /** How many times the player can still buy an item; `MAX_AT_ONCE` if it has no limit. */
  remaining({ id, limitBuy }: TreasureGood): number {
    return limitBuy > 0 ? Math.max(limitBuy - (this.buyRewards.get(id) ?? 0), 0) : MAX_AT_ONCE;
  }
}
