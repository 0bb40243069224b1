import { STradeType, type TradeRecord, writeListing } from '../../../../src/features/trade/bank/TradeRecord';
import { Commands } from '../../../../src/net/Commands';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { BagItem, Role } from '../../base/records';
import type { Game } from '../../world/Game';
import { type Draft, post } from '../letters';

/** Something for sale; what a player sells keeps all that is special about it. */
export interface Listing extends TradeRecord {
  item?: BagItem;
  /** The guild whose members divide a part of the price. */
  sharedBy?: number;
}

const [CHANGED, GONE] = [0, 2];
/** How many past trades are remembered. */
const MOST_TRADES = 60;

/** All that is for sale, and who hears of it. */
export class Bank {
  readonly listings = new Map<number, Listing>();
  private nextId = 1;
  /** What has changed since the players last heard. */
  private readonly changed = new Map<Listing, number>();

  constructor(readonly game: Game) {
    const sales = game.roles.all.flatMap((role) => role.sales);
    for (const listing of [...(game.realmData.auctions ?? []), ...sales]) {
      this.listings.set(listing.id, listing);
      this.nextId = Math.max(this.nextId, listing.id + 1);
    }
  }

  add(known: Pick<Listing, 'type' | 'entry' | 'count' | 'price'> & Partial<Listing>, lasts: number): Listing {
    const now = unixTime();
    const listing: Listing = {
      ...{ owner: 0, maxPrice: 0, bidder: 0, bidding: 0, strengthen: 0, guildId: 0, bidders: [] },
      ...{
        drop_time: 0,
        drop_map_id: 0,
        drop_monster_name: '',
        killer_name: '',
        sourcetype: 0,
        fuse_str: '',
      },
      ...{ id: this.nextId++, putaway_time: now, time: now + lasts },
      ...known,
    };
    this.listings.set(listing.id, listing);
    this.game.realmData.auctions = this.auctions;
    this.change(listing);
    return listing;
  }

  change(listing: Listing): void {
    this.changed.set(listing, CHANGED);
  }

  remove(listing: Listing): void {
    this.listings.delete(listing.id);
    this.game.realmData.auctions = this.auctions;
    this.changed.set(listing, GONE);
  }

  /** Tells everybody what has changed, at once for all. */
  tell(): void {
    if (this.changed.size === 0) return;
    const changes = [...this.changed];
    this.changed.clear();
    this.game.tellAll(Commands.C2112, (bytes) => {
      bytes.writeInt32(changes.length);
      for (const [listing, flag] of changes) writeListing(bytes.writeUint32(flag), listing);
    });
  }

  tellAll(client: Client): void {
    const listings = this.of();
    client.send(Commands.C2111, (bytes) => {
      bytes.writeInt32(listings.length);
      for (const listing of listings) writeListing(bytes, listing);
    });
  }

  /** What is for sale, of some kinds or all. */
  of(...types: number[]): Listing[] {
    return [...this.listings.values()].filter(({ type }) => types.length === 0 || types.includes(type));
  }

  get auctions(): Listing[] {
    return this.of(STradeType.GUILD, STradeType.WORLD, STradeType.GUILD_Boss);
  }

  /** Changes what a player has; he hears of it if he is there. */
  credit(role: Role, ingots: number): void {
    role.ingot += ingots;
    this.game.clientOf(role.id)?.tellRole(['ingot']);
  }

  write(role: Role, draft: Omit<Draft, 'from'>): void {
    post(this.game, role, { from: '交易行', ...draft });
  }

  /** Remembers a trade for the player's records. */
  record(role: Role, kind: 'bought' | 'sold', { entry, count }: Listing, price: number): void {
    role.trades.unshift({ kind, id: entry, num: count, price, time: unixTime() });
    role.trades.length = Math.min(role.trades.length, MOST_TRADES);
  }
}
