import {
  STradeType,
  type TradeCompleteRecord,
  writeTrade,
} from '../../../../src/features/trade/bank/TradeRecord';
import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import type { Feature } from '../../world/Game';
import { auction, bid, bidForTown, endAuctions, fillAuctions } from './auctions';
import { Bank, type Listing } from './Bank';
import { BuyError, buy, sell, withdraw } from './sales';
import { endOffers, offer, stock, trade } from './townLife';

declare module '../../base/records' {
  interface Role {
    /** What the player sells, and what he has traded, the latest first. */
    sales: Listing[];
    trades: (TradeCompleteRecord & { kind: 'bought' | 'sold' })[];
    /** Ingots that the town has paid him today. */
    townPaid: number;
  }
  interface RealmData {
    auctions: Listing[];
  }
}

const [SECOND, TRADES_EVERY] = [1000, 40_000];
const LOTS_LAST = 900;
/** Kinds of past trades that are asked for; any other means all. */
const KINDS: Record<string, 'bought' | 'sold'> = { '3/1': 'bought', '3/2': 'sold' };

const three = (payload: GameByteArray) => payload.readList(3, () => payload.readUint32());

/** The trading bank, where the town sells, buys and bids too. */
export const trading: Feature = {
  fields: () => ({ sales: [], trades: [] }),
  daily: () => ({ townPaid: 0 }),

  start(game) {
    const bank = new Bank(game);
    stock(bank);
    fillAuctions(bank);
    game.when('login', (client) => bank.tellAll(client));
    game.when('auction', (lots, guild, sharedBy) => {
      const type =
        guild === 'city' ? STradeType.GUILD : guild === 0 ? STradeType.WORLD : STradeType.GUILD_Boss;
      const guildId = guild === 'city' ? 0 : guild;
      for (const lot of lots) auction(bank, lot, LOTS_LAST, { type, guildId, sharedBy });
      bank.tell();
    });

    game.answer(Commands.C2113, (client, role, payload) => sell(bank, client, role, three(payload)));
    game.answer(Commands.C2114, (client, role, payload) => {
      const [id, , price] = three(payload);
      const listing = bank.listings.get(id);
      if (!listing) return BuyError.Gone;
      return listing.type === STradeType.PLAYER
        ? buy(bank, client, role, listing, price)
        : bid(bank, role, listing, price);
    });
    game.on(Commands.C2115, (client, payload) => {
      const code = client.role ? withdraw(bank, client, client.role, payload.readUint32()) : 0;
      client.send(Commands.C2115);
      // Its own answer says nothing.
      if (code !== 0) client.send(Commands.C2114, (bytes) => bytes.writeUint8(code));
    });
    game.on(Commands.C2116, (client, payload) => {
      const wanted = KINDS[`${payload.readUint32()}/${payload.readUint32()}`];
      const trades = (client.role?.trades ?? []).filter(({ kind }) => !wanted || kind === wanted);
      client.send(Commands.C2116, (bytes) => {
        bytes.writeInt32(trades.length);
        for (const one of trades) writeTrade(bytes, one);
      });
    });

    game.every(SECOND, () => {
      endAuctions(bank);
      fillAuctions(bank);
      endOffers(bank);
      bank.tell();
    });
    game.every(TRADES_EVERY, () => trade(bank));

    game.gmCommand('market_[N]', 'has the town put up so many things for sale', (_master, count = 100) => {
      for (let i = 0; i < count; i++) offer(bank);
      bank.tell();
    });
    game.gmCommand('outbid', 'has the town bid in every auction', () => {
      for (const [i, lot] of bank.auctions.entries()) bidForTown(bank, lot, 400_001 + i);
      bank.tell();
    });
    game.gmCommand('hammer', 'ends every auction', () => {
      for (const lot of bank.auctions) lot.time = 0;
    });
    game.gmCommand('trade', 'has the town buy and sell at once', () => {
      trade(bank);
      bank.tell();
    });
  },
};
