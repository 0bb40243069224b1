import { STradeType, type TradeRecord, writeListing } from '../../../../src/features/trade/bank/TradeRecord';
import { Commands } from '../../../../src/net/Commands';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { BagItem, Role } from '../../base/records';
import type { Game } from '../../world/Game';
import { type Draft, post } from '../letters';

/** Something that can be bought in the bank: an auction, or an item that a player or computer player sells. */
export interface Listing extends TradeRecord {
  /** The item of a player, with its extra attributes. */
  item?: BagItem;
  /** Id of the guild whose members divide a part of the price. */
  sharedBy?: number;
}

/** What has happened to a listing, as the client numbers it. */
const Change = { changed: 0, removed: 2 } as const;
/** Number of past trades that are kept for each player. */
const TRADES_KEPT = 60;

/** Keeps all listings, and tells the players what has changed. */
export class Bank {
  /** All listings, by id. */
  readonly listings = new Map<number, Listing>();
  private nextId = 1;
  /** Listings that have changed since the last `tellChanges`, each with a value of `Change`. */
  private readonly changes = new Map<Listing, number>();

  constructor(readonly game: Game) {
    const sales = game.roles.all.flatMap((role) => role.sales);
    for (const listing of [...(game.realmData.auctions ?? []), ...sales]) {
      this.listings.set(listing.id, listing);
      this.nextId = Math.max(this.nextId, listing.id + 1);
    }
  }

  /** Adds a listing for some seconds. */
  add(
    fields: Pick<Listing, 'type' | 'entry' | 'count' | 'price'> & Partial<Listing>,
    seconds: number,
  ): Listing {
    const now = unixTime();
    const listing: Listing = {
      owner: 0,
      maxPrice: 0,
      bidder: 0,
      bidding: 0,
      bidders: [],
      guildId: 0,
      strengthen: 0,
      fuse_str: '',
      sourcetype: 0,
      drop_time: 0,
      drop_map_id: 0,
      drop_monster_name: '',
      killer_name: '',
      id: this.nextId,
      putaway_time: now,
      time: now + seconds,
      ...fields,
    };
    this.nextId++;
    this.listings.set(listing.id, listing);
    this.game.realmData.auctions = this.auctions;
    this.markChanged(listing);
    return listing;
  }

  /** Notes that a listing has changed. The next `tellChanges` sends it to all players. */
  markChanged(listing: Listing): void {
    this.changes.set(listing, Change.changed);
  }

  remove(listing: Listing): void {
    this.listings.delete(listing.id);
    this.game.realmData.auctions = this.auctions;
    this.changes.set(listing, Change.removed);
  }

  /** Tells all players what has changed since the last call. */
  tellChanges(): void {
    if (this.changes.size === 0) return;
    const changes = [...this.changes];
    this.changes.clear();
    this.game.tellAll(Commands.C2112, (bytes) => {
      bytes.writeInt32(changes.length);
      for (const [listing, change] of changes) writeListing(bytes.writeUint32(change), listing);
    });
  }

  /** Sends all listings to a player. */
  sendListings(client: Client): void {
    const listings = [...this.listings.values()];
    client.send(Commands.C2111, (bytes) => {
      bytes.writeInt32(listings.length);
      for (const listing of listings) writeListing(bytes, listing);
    });
  }

  /** The listings of some types: see `STradeType`. */
  ofTypes(...types: number[]): Listing[] {
    return [...this.listings.values()].filter(({ type }) => types.includes(type));
  }

  get auctions(): Listing[] {
    return this.ofTypes(STradeType.GUILD, STradeType.WORLD, STradeType.GUILD_Boss);
  }

  /** Gives a player ingots, or takes them if the number is negative. */
  addIngots(role: Role, ingots: number): void {
    role.ingot += ingots;
    this.game.clientOf(role.id)?.tellRole(['ingot']);
  }

  /** Sends a player a letter of the bank. */
  sendLetter(role: Role, letter: Omit<Draft, 'from'>): void {
    post(this.game, role, { from: '交易行', ...letter });
  }

  /** Adds a trade to the player's past trades. */
  recordTrade(role: Role, kind: 'bought' | 'sold', { entry, count }: Listing, price: number): void {
    role.trades.unshift({ kind, id: entry, num: count, price, time: unixTime() });
    role.trades.length = Math.min(role.trades.length, TRADES_KEPT);
  }
}
