import { ConfigData, type Table } from '../../core/ConfigData';

export interface ShopItemRow {
  id: number;
  entry: number;
  shopType: number;
  /** 1 gold, 2 ingots, 3 bound ingots. */
  costType: number;
  cost: number;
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
    Market: Table<unknown>;
  }
}
