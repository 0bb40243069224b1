import { ConfigData, type Table } from '../../core/ConfigData';

export interface ShopItemRow {
  id: number;
  entry: number;
  shopType: number;
  /** 1 gold, 2 ingots, 3 bound ingots. */
  costType: number;
  cost: number;
}

/** What players may sell to each other, in ingots for one. */
export interface MarketRow {
  entry: number;
  minimum: number;
  Recommended: number;
  /** Tabs of the trading bank that list it. */
  itemClassification: readonly number[];
}

/** Something that the server puts up for auction. */
export interface LotRow {
  entry: number;
  num: number;
  basePrice: number;
  /** What buys it at once; 0 when nothing does. */
  maxPrice: number;
  /** What a bid adds to the one before. */
  markupPrice: number;
  itemClassification: readonly number[];
}

/** Markets and shops. */
export const trade = {
  /** Players may sell it to each other. */
  onGoodCanSell: (itemId: number) => itemId in ConfigData.ins.Market,
  getShopByItemID: (_itemId: number): ShopItemRow | undefined => undefined,
  onsendBuyItem: (_row: number, _count: number): void => {},
};

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Market: Table<MarketRow>;
    TradeCenterRegular: Table<LotRow>;
  }
}
