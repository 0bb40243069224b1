import { type Fields, readFields, writeFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';

export const STradeType = {
  /** An auction for the guild that holds the city. */
  GUILD: 1,
  /** An auction for all players. */
  WORLD: 2,
  /** An item that a player sells. */
  PLAYER: 3,
  /** An auction after the fight with the guild boss. */
  GUILD_Boss: 4,
} as const;

const LISTING =
  'u32:id u32:owner u32:putaway_time u32:time u32:price u32:maxPrice u32:type u32:bidder u32:bidding u32:entry u32:count u32:strengthen u32:drop_time u32:drop_map_id str:drop_monster_name str:killer_name u32:sourcetype str:fuse_str u32:guildId';
const TRADE = 'u32:id u32:time u32:price u32:num';

/**
 * An auction, or an item that a player sells. The most important fields:
 * - `owner`: id of the player who sells the item
 * - `entry`, `count`: id of the item, and how many are sold together
 * - `price`: the price for all of them; in an auction, the lowest first bid
 * - `maxPrice`: in an auction, the price at which a player can buy the lot at once; 0 if he can't
 * - `bidding`, `bidder`: the highest bid, and the id of the player who has made it; 0 before the first bid
 * - `putaway_time`, `time`: when the sale has begun, and when it ends, in Unix seconds
 * - `guildId`: the guild whose members may bid; 0 for all players
 */
export interface TradeRecord extends Fields<typeof LISTING> {
  /** Ids of all players who have bid. */
  bidders: readonly number[];
}

/** A past purchase or sale of the own player. `id` is the item. */
export type TradeCompleteRecord = Fields<typeof TRADE>;

export const readListing = (payload: GameByteArray): TradeRecord => ({
  ...readFields(payload, LISTING),
  bidders: payload.readList(payload.readInt32(), () => payload.readUint32()),
});

export function writeListing(bytes: GameByteArray, listing: Partial<TradeRecord>): void {
  const { bidders = [] } = listing;
  writeFields(bytes, LISTING, listing).writeInt32(bidders.length);
  for (const bidder of bidders) bytes.writeUint32(bidder);
}

export const readTrade = (payload: GameByteArray): TradeCompleteRecord => readFields(payload, TRADE);

export const writeTrade = (bytes: GameByteArray, trade: TradeCompleteRecord): GameByteArray =>
  writeFields(bytes, TRADE, trade);
