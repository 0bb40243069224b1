import type { Table } from '../../../core/ConfigData';
import type { Reward } from '../../../model/item/SItem';

/** A piece that is auctioned; some are strengthened already. */
export interface AuctionRow {
  item: readonly [itemId: number, count: number, bind?: number, level?: number];
  /** The price that it starts at, in ingots. */
  basePrice: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    CrossAuction: Table<AuctionRow>;
    /** What each place of the damage ranking brings. */
    CrossYaoRank: Table<{ item: Reward }>;
    /** Pieces that a kind of spoils may hold, with their chances. */
    CrossYaoItem: Table<{ itemType: number; itemWeight: readonly (readonly number[])[] }>;
    /** Kinds of spoils on special days. */
    YaoItem: Table<{ itemWeight: readonly number[] }>;
  }
}

/** What somebody has done to the demon god. */
export interface Hurt {
  sid: number;
  id: number;
  name: string;
  value: number;
}

/** Lists of packets: damage, whose numbers may be too long for a field, and bids. */
export const HURT = 'i32:sid i32:id str:value str:name';
export const BID = 'i32:index i32:id i32:value str:name';
export const SERVER = 'u32:serverid u32:campid u32:groupid';
