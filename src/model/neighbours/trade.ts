import { ConfigData, type Table } from '../../core/ConfigData';
import type { ShopOffer } from '../../features/trade/shop/ShopModel';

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
  getShopByItemID: (itemId: number): ShopItemRow | undefined =>
    Object.values(ConfigData.ins.ShopItem).find(({ entry }) => entry === itemId),
  onsendBuyItem: (_row: number, _count: number): void => {},
};

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ShopItem: Table<ShopOffer>;
    Market: Table<unknown>;
  }
}
