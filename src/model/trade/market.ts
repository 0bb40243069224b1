import { ConfigData, type Table } from '../../core/ConfigData';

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

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Market: Table<MarketRow>;
    TradeCenterRegular: Table<LotRow>;
  }
}

/** Players may sell it to each other. */
export const onGoodCanSell = (itemId: number): boolean => itemId in ConfigData.ins().Market;
