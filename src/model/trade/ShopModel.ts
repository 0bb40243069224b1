import { BaseClass } from '../../core/BaseClass';
import { hasBit } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import { allBy, firstBy } from '../../core/lookups';
import { ActivityModel } from '../day/ActivityModel';

/** Something that the shop sells. */
export interface ShopOffer {
  id: number;
  entry: number;
  shopType: number;
  /** 1 gold, 2 ingots, 3 bound ingots. */
  costType: number;
  cost: number;
  /** How many a player may buy; 0 for any number. */
  limitBuy: number;
  /** The badge of a limited offer; 0 for none. */
  itemType: number;
  description: string;
}

/** What recharging that much in all is rewarded with. */
export interface RechargeStep {
  id: number;
  money: number;
  reward: readonly (readonly [itemId: number, count: number, isBound: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ShopItem: Table<ShopOffer>;
    TotalRecharge: Table<RechargeStep>;
  }
}

const INGOTS_A_UNIT = 100;
export const StepState = { claimed: 0, below: 1, claimable: 2 } as const;
export type StepState = (typeof StepState)[keyof typeof StepState];

/** What the shop sells, how much of it the player has bought, and the rewards for recharging. */
export class ShopModel extends BaseClass {
  /** Pieces bought of each offer, as the server counts them. */
  limiShop = new Map<number, number>();
  /** Claimed rewards: a bit for each step. */
  TotalRewardData = 0;
  private steps: RechargeStep[] | null = null;

  /** What can be had comes first, limited offers before others. */
  readonly sort = (a: ShopOffer, b: ShopOffer): number =>
    Number(this.isSoldOut(a)) - Number(this.isSoldOut(b)) ||
    Number(b.itemType !== 0) - Number(a.itemType !== 0) ||
    a.id - b.id;

  getShopTypeArr(shopType: number): ShopOffer[] {
    return [...allBy(ConfigData.ins().ShopItem, { shopType })];
  }

  getShopByItemID(itemId: number): ShopOffer | undefined {
    return firstBy(ConfigData.ins().ShopItem, { entry: itemId });
  }

  /** How many the player may still buy. */
  remaining({ id, limitBuy }: ShopOffer): number {
    return limitBuy > 0 ? Math.max(limitBuy - (this.limiShop.get(id) ?? 0), 0) : Infinity;
  }

  getTotalRecharge(): RechargeStep[] {
    this.steps ??= Object.values(ConfigData.ins().TotalRecharge);
    return this.steps;
  }

  /** What can be claimed comes first, what was claimed last. */
  getTotalSort(): RechargeStep[] {
    return this.getTotalRecharge().sort((a, b) => this.stateOf(b) - this.stateOf(a) || a.id - b.id);
  }

  getTotalRed(): number {
    return this.getTotalRecharge().some((step) => this.stateOf(step) === StepState.claimable) ? 1 : 0;
  }

  /** What was recharged in all, in the units of the prices. */
  get units(): number {
    return Math.max(Math.floor(ActivityModel.ins().money / INGOTS_A_UNIT), 0);
  }

  stateOf({ id, money }: RechargeStep): StepState {
    if (this.units < money) return StepState.below;
    return hasBit(this.TotalRewardData, id - 1) ? StepState.claimed : StepState.claimable;
  }

  private isSoldOut(offer: ShopOffer): boolean {
    return offer.itemType !== 0 && this.remaining(offer) === 0;
  }
}
