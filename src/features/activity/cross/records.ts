import type { Table } from '../../../core/ConfigData';
import type { Reward } from '../../../model/item/SItem';

/** A lot of the demon god's auction. */
export interface AuctionRow {
  /** `level` is the strengthening level of a piece of equipment. */
  item: readonly [itemId: number, count: number, bind?: number, level?: number];
  /** The starting price, in ingots. */
  basePrice: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    CrossAuction: Table<AuctionRow>;
    /** The reward for each place of the damage ranking. */
    CrossYaoRank: Table<{ item: Reward }>;
    /** The lots that the demon god can drop, by type. Each entry of `itemWeight` has the id of a lot and its weight. */
    CrossYaoItem: Table<{ itemType: number; itemWeight: readonly (readonly number[])[] }>;
    /** The types of lots on special days. */
    YaoItem: Table<{ itemWeight: readonly number[] }>;
  }
}

/** An entry of the damage ranking. */
export interface Hurt {
  /** Id of the player's server. */
  sid: number;
  id: number;
  name: string;
  /** The player's damage to the demon god. */
  value: number;
}

/** The fields of an entry of the damage ranking. The damage is a text, because it can be too long for a number field. */
export const HURT = 'i32:sid i32:id str:value str:name';
/** The fields of a bid. `index` is the lot. */
export const BID = 'i32:index i32:id i32:value str:name';
/** The fields of a server that plays cross-server activities together with the player's server. */
export const SERVER = 'u32:serverid u32:campid u32:groupid';
