import { type Fields, readFields, writeFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Kinds of listings: auctions of the own guild, of the world and of the guild boss, and what players sell. */
export const STradeType = { GUILD: 1, WORLD: 2, PLAYER: 3, GUILD_Boss: 4 } as const;

const LISTING =
  'u32:id u32:owner u32:putaway_time u32:time u32:price u32:maxPrice u32:type u32:bidder u32:bidding u32:entry u32:count u32:strengthen u32:drop_time u32:drop_map_id str:drop_monster_name str:killer_name u32:sourcetype str:fuse_str u32:guildId';
const TRADE = 'u32:id u32:time u32:price u32:num';

/**
 * Something that can be bought. `price` is what all of it costs together or, in an auction, the least bid; then
 * `maxPrice` buys it at once. `guildId` says for whom it is kept, 0 for everybody.
 */
export interface TradeRecord extends Fields<typeof LISTING> {
  /** Everybody who has bid. */
  bidders: readonly number[];
}

/** Something that the player has bought or sold. */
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
