import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { RoleModel } from '../../../model/role/RoleModel';

/** The activity of the shops to which the market belongs. */
export const MARKET_ACTIVITY = 5001;

/** What opens a tier of the market. */
export const TierKind = { level: 1, turn: 2, day: 3 } as const;

/** An offer whose price, number and discount change with each purchase. */
export interface MarketOffer {
  id: number;
  shopType: number;
  shopLimit: number;
  entry: number;
  name: string;
  num: readonly number[];
  cost: readonly number[];
  discount: readonly number[];
  /** 0 for nothing, 1 for gold, 2 for ingots. */
  costType: number;
  limitBuy: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    OriginalMarket: Table<MarketOffer>;
  }
}

/** What the market offers, and how often the player may still buy each. */
export class MarketCfgModel extends BaseClass {
  buyData: ReadonlyMap<number, number> = new Map();
  private tiers: readonly (readonly MarketOffer[])[] | undefined;

  /** The offers by what opens them, in that order. */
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

  leftOf({ id }: MarketOffer): number {
    return this.buyData.get(id) ?? 0;
  }

  /** How many of it the next purchase brings, at which price; what is sold out shows its last one. */
  termsOf(offer: MarketOffer): { num: number; cost: number; discount: number } {
    const { limitBuy, num, cost, discount } = offer;
    const made = Math.max(Math.min(limitBuy - this.leftOf(offer), limitBuy - 1), 0);
    return { num: num[made] ?? 1, cost: cost[made] ?? 0, discount: discount[made] ?? 0 };
  }

  isOpen({ shopType, shopLimit }: MarketOffer): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    if (shopType === TierKind.level) return level >= shopLimit;
    return (shopType === TierKind.turn ? zslevel : GConst.MY_LOGIN_INFO.getServerDay()) >= shopLimit;
  }
}
