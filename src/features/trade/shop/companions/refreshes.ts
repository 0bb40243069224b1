import { ConfigData, type Table } from '../../../../core/ConfigData';
import type { Cost } from '../../../../model/item/cost';
import type { Reward } from '../../../../model/item/SItem';
import { HeroDrawModel } from '../../../companion/draws/HeroDrawModel';

/** An offer of the companions' shop. */
interface HeroShopRow {
  item: Reward;
  cost: Cost;
  /** What is left of the price, in ten-thousandths. */
  discount: number;
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    HeroShop: Table<HeroShopRow>;
    /** What each change of the offers costs in ingots; the last row says how many there are. */
    HeroShopRefresh: Table<{ cost: number; times: number }>;
  }
}

/** How often the offers can still be changed today, and what the next time costs. */
export function nextRefresh(): { left: number; cost: number; isFirst: boolean } {
  const { HeroShopRefresh } = ConfigData.ins();
  const { shopRefreshNum: done } = HeroDrawModel.ins();
  const allowed = HeroShopRefresh[Object.keys(HeroShopRefresh).length]?.times ?? 0;
  return {
    left: Math.max(allowed - done, 0),
    cost: HeroShopRefresh[done + 1]?.cost ?? 0,
    isFirst: done === 0,
  };
}
