import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { RoleModel } from '../../../model/role/RoleModel';

/** Id of the activity during which the market is open. */
export const MARKET_ACTIVITY = 5001;

/** What opens a tier of the market: the player's level, his reincarnation level, or the server's age in days. */
export const TierKind = { level: 1, reincarnation: 2, day: 3 } as const;

/** An offer of the market. Its lists have an entry for each purchase, because the price can change every time. */
export interface MarketOffer {
  id: number;
  /** What opens the offer, see `TierKind`. */
  shopType: number;
  /** The level, reincarnation level or day from which the offer is open. */
  shopLimit: number;
  /** Id of the item. */
  entry: number;
  name: string;
  /** How many items each purchase brings. */
  num: readonly number[];
  /** Price of each purchase. */
  cost: readonly number[];
  /** Discount of each purchase, as the label shows it. */
  discount: readonly number[];
  /** 0 if the offer is free, 1 for gold, 2 for ingots. */
  costType: number;
  /** How often a player may buy it. */
  limitBuy: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    OriginalMarket: Table<MarketOffer>;
  }
}

/** The offers of the market, and how often the player may still buy them. */
export class MarketCfgModel extends BaseClass {
  /** How often the player may still buy each offer, by the offer's id. */
  buyData: ReadonlyMap<number, number> = new Map();
  private tiers: readonly (readonly MarketOffer[])[] | undefined;

  /** The tiers of the market. Each one has the offers that open at the same level or day. */
  getAllCfg(): readonly (readonly MarketOffer[])[] {
    if (this.tiers) return this.tiers;
    const tiers = new Map<string, MarketOffer[]>();
    for (const offer of Object.values(ConfigData.ins().OriginalMarket)) {
      const key = `${offer.shopType} ${offer.shopLimit}`;
      tiers.set(key, [...(tiers.get(key) ?? []), offer]);
    }
    this.tiers = [...tiers.values()].sort(([a], [b]) => a.shopType - b.shopType || a.shopLimit - b.shopLimit);
    return this.tiers;
  }

  /** How often the player may still buy an offer. */
  purchasesLeft({ id }: MarketOffer): number {
    return this.buyData.get(id) ?? 0;
  }

  /** The number of items, the price and the discount of the next purchase. A sold-out offer shows its last one. */
  nextPurchase(offer: MarketOffer): { num: number; cost: number; discount: number } {
    const { limitBuy, num, cost, discount } = offer;
    const purchases = limitBuy - this.purchasesLeft(offer);
    const index = Math.max(Math.min(purchases, limitBuy - 1), 0);
    return { num: num[index] ?? 1, cost: cost[index] ?? 0, discount: discount[index] ?? 0 };
  }

  /** Whether the player has reached the level or day that an offer needs. */
  isOpen({ shopType, shopLimit }: MarketOffer): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    if (shopType === TierKind.level) return level >= shopLimit;
    if (shopType === TierKind.reincarnation) return zslevel >= shopLimit;
    return GConst.MY_LOGIN_INFO.getServerDay() >= shopLimit;
  }
}
