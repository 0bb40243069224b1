import { ConfigData, type Table } from '../../../../core/ConfigData';
import type { Cost } from '../../../../model/item/cost';
import type { Reward } from '../../../../model/item/SItem';
import { HeroDrawModel } from '../../../companion/draws/HeroDrawModel';

/** An offer on the shop's tab for companions. */
interface HeroShopRow {
  item: Reward;
  cost: Cost;
  /** The reduced price in ten-thousandths of the full price: 7500 means 25 % less. 0 means no reduction, like 10000. */
  discount: number;
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    HeroShop: Table<HeroShopRow>;
    /**
     * The price of replacing the offers, in ingots: the first row is for the first time each day. `times` of the last row
     * is the limit for a day.
     */
    HeroShopRefresh: Table<{ cost: number; times: number }>;
  }
}

/** How often the player can still replace the offers today (`left`), and what that costs the next time, in ingots. */
export function nextRefresh(): { left: number; cost: number; isFirst: boolean } {
  const { HeroShopRefresh } = ConfigData.ins();
  const done = HeroDrawModel.ins().shopRefreshNum;
  const allowed = HeroShopRefresh[Object.keys(HeroShopRefresh).length]?.times ?? 0;
  return {
    left: Math.max(allowed - done, 0),
    cost: HeroShopRefresh[done + 1]?.cost ?? 0,
    isFirst: done === 0,
  };
}
