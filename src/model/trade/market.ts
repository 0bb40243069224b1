import { ConfigData, type Table } from '../../core/ConfigData';

/** An item that players may sell to each other. */
export interface MarketRow {
  /** Id of the item. */
  entry: number;
  /** The lowest price of one item, in ingots. */
  minimum: number;
  /** The price that the window suggests. */
  Recommended: number;
  /** Numbers of the tabs that list the item. */
  itemClassification: readonly number[];
}

/** A lot that the server puts up for auction. */
export interface LotRow {
  /** Id of the item. */
  entry: number;
  /** How many of the item the lot contains. */
  num: number;
  basePrice: number;
  /** Price at which a player gets the lot at once; 0 if that isn't possible. */
  maxPrice: number;
  /** How much each bid adds to the one before. */
  markupPrice: number;
  itemClassification: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Market: Table<MarketRow>;
    TradeCenterRegular: Table<LotRow>;
  }
}

/** Whether players may sell an item to each other. */
export const onGoodCanSell = (itemId: number): boolean => itemId in ConfigData.ins().Market;
