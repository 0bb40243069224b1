import { BaseClass } from '../../core/BaseClass';
import { hasBit } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import { allBy, firstBy } from '../../core/lookups';
import { ActivityModel } from '../day/ActivityModel';

/** An item that the shop sells, with its price and how many of it a player may buy. */
export interface ShopOffer {
  id: number;
  /** Id of the item. */
  entry: number;
  shopType: number;
  /** Currency of the price: 1 gold, 2 ingots, 3 bound ingots. */
  costType: number;
  cost: number;
  /** How many each player may buy; 0 for any number. */
  limitBuy: number;
  /** Number of the badge that marks a limited offer; 0 for an ordinary offer. */
  itemType: number;
  description: string;
}

/** A reward for the total of the player's recharges. */
export interface RechargeStep {
  id: number;
  /** The total that it takes, in the player's currency. */
  money: number;
  reward: readonly (readonly [itemId: number, count: number, isBound: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ShopItem: Table<ShopOffer>;
    TotalRecharge: Table<RechargeStep>;
  }
}

/** How many ingots the player gets for one unit of his currency. */
const INGOTS_A_UNIT = 100;
/** State of a reward: claimed, not reached yet, or ready to be claimed. A higher number comes first in the list. */
export const StepState = { claimed: 0, below: 1, claimable: 2 } as const;
export type StepState = (typeof StepState)[keyof typeof StepState];

/** The offers of the shop, how many the player has bought, and the rewards for the total of his recharges. */
export class ShopModel extends BaseClass {
  /** How many the player has bought of each limited offer, by the offer's id. */
  limiShop = new Map<number, number>();
  /** One bit for each claimed reward. */
  TotalRewardData = 0;
  private steps: RechargeStep[] | null = null;

  /** Order of the offers: sold-out ones come last, and limited ones before others. */
  readonly sort = (a: ShopOffer, b: ShopOffer): number => {
    const bySoldOut = Number(this.isSoldOut(a)) - Number(this.isSoldOut(b));
    const byLimit = Number(b.itemType > 0) - Number(a.itemType > 0);
    return bySoldOut || byLimit || a.id - b.id;
  };

  getShopTypeArr(shopType: number): ShopOffer[] {
    return [...allBy(ConfigData.ins().ShopItem, { shopType })];
  }

  getShopByItemID(itemId: number): ShopOffer | undefined {
    return firstBy(ConfigData.ins().ShopItem, { entry: itemId });
  }

  /** How many the player may still buy. Infinity if there is no limit. */
  remaining({ id, limitBuy }: ShopOffer): number {
    return limitBuy > 0 ? Math.max(limitBuy - (this.limiShop.get(id) ?? 0), 0) : Infinity;
  }

  getTotalRecharge(): RechargeStep[] {
    this.steps ??= Object.values(ConfigData.ins().TotalRecharge);
    return this.steps;
  }

  /** The rewards for recharges in the order of the list. Rewards that can be claimed come first, claimed ones last. */
  getTotalSort(): RechargeStep[] {
    return this.getTotalRecharge().sort((a, b) => this.stateOf(b) - this.stateOf(a) || a.id - b.id);
  }

  /** 1 if any reward can be claimed, otherwise 0. */
  getTotalRed(): number {
    return this.getTotalRecharge().some((step) => this.stateOf(step) === StepState.claimable) ? 1 : 0;
  }

  /** The total of the player's recharges, in his currency. */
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
