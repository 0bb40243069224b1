import {
  STradeType,
  type TradeCompleteRecord,
  writeTrade,
} from '../../../../src/features/trade/bank/TradeRecord';
import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import type { Client } from '../../base/Client';
import type { Role } from '../../base/records';
import type { Feature, Game } from '../../world/Game';
import { addAuction, bid, bidForTown, endAuctions, fillAuctions } from './auctions';
import { Bank, type Listing } from './Bank';
import { BuyError, buy, sell, withdraw } from './sales';
import { addTownSale, endSales, FIRST_TRADER, fillSales, trade } from './townLife';

declare module '../../base/records' {
  interface Role {
    /** The items that the player is selling. */
    sales: Listing[];
    /** What the player has bought and sold, the newest trade first. */
    trades: (TradeCompleteRecord & { kind: 'bought' | 'sold' })[];
    /** Ingots that computer players have paid the player today. */
    townPaid: number;
  }
  interface RealmData {
    auctions: Listing[];
  }
}

const SECOND = 1000;
/** Game masters can add sales until the bank has this many listings. */
const MOST_LISTINGS = 1000;
/** Time between two trades of the computer players. */
const TRADE_EVERY_MS = 40_000;
/** Seconds for which the loot of sieges and bosses is auctioned. */
const LOOT_SECONDS = 900;
/** Kinds of past trades, by the two numbers of the request. Any other request asks for all trades. */
const TRADE_KINDS: Record<string, 'bought' | 'sold'> = { '3/1': 'bought', '3/2': 'sold' };

/** The trading bank. Computer players sell, buy and bid there, too. */
export const trading: Feature = {
  fields: () => ({ sales: [], trades: [] }),
  daily: () => ({ townPaid: 0 }),

  start(game) {
    const bank = new Bank(game);
    fillSales(bank);
    fillAuctions(bank);
    answerRequests(game, bank);
    addTimers(game, bank);
    addGmCommands(game, bank);
    game.when('login', (client) => bank.sendListings(client));
    game.when('auction', (lots, guild, sharedBy) => {
      const forWhom = bidders(guild);
      for (const lot of lots) addAuction(bank, lot, LOOT_SECONDS, { ...forWhom, sharedBy });
      bank.tellChanges();
    });
  },
};

/** The fields of an auction that say who may bid: everybody (0), one guild, or the guild that holds the city. */
function bidders(guild: number | 'city'): { type: number; guildId: number } {
  if (guild === 'city') return { type: STradeType.GUILD, guildId: 0 };
  return { type: guild === 0 ? STradeType.WORLD : STradeType.GUILD_Boss, guildId: guild };
}

function answerRequests(game: Game, bank: Bank): void {
  game.answer(Commands.C2113, (client, role, payload) => {
    const [id, count, price] = readThree(payload);
    return sell(bank, client, role, { id, count, price });
  });
  game.answer(Commands.C2114, (client, role, payload) => buyOrBid(bank, client, role, payload));
  game.on(Commands.C2115, (client, payload) => takeBack(bank, client, payload.readUint32()));
  game.on(Commands.C2116, sendTrades);
}

const readThree = (payload: GameByteArray) => payload.readList(3, () => payload.readUint32());

function buyOrBid(bank: Bank, client: Client, role: Role, payload: GameByteArray): number {
  const [id, , price] = readThree(payload);
  const listing = bank.listings.get(id);
  if (!listing) return BuyError.Gone;
  if (listing.type === STradeType.PLAYER) return buy(bank, client, role, listing, price);
  return bid(bank, role, listing, price);
}

/**
 * Gives a player back an item that he is selling. A failure is sent as a failed purchase: this answer has no code
 * for it.
 */
function takeBack(bank: Bank, client: Client, id: number): void {
  const code = client.role ? withdraw(bank, client, client.role, id) : 0;
  client.send(Commands.C2115);
  if (code !== 0) client.send(Commands.C2114, (bytes) => bytes.writeUint8(code));
}

function sendTrades(client: Client, payload: GameByteArray): void {
  const wanted = TRADE_KINDS[`${payload.readUint32()}/${payload.readUint32()}`];
  const trades = (client.role?.trades ?? []).filter(({ kind }) => !wanted || kind === wanted);
  client.send(Commands.C2116, (bytes) => {
    bytes.writeInt32(trades.length);
    for (const one of trades) writeTrade(bytes, one);
  });
}

function addTimers(game: Game, bank: Bank): void {
  game.every(SECOND, () => {
    endAuctions(bank);
    fillAuctions(bank);
    endSales(bank);
    bank.tellChanges();
  });
  game.every(TRADE_EVERY_MS, () => trade(bank));
}

function addGmCommands(game: Game, bank: Bank): void {
  game.gmCommand('market_[N]', 'lets the town sell N more items', (_master, count = 100) => {
    for (let i = 0; i < count && bank.listings.size < MOST_LISTINGS; i++) addTownSale(bank);
    bank.tellChanges();
  });
  game.gmCommand('outbid', 'lets the town bid in every auction', () => {
    for (const [i, lot] of bank.auctions.entries()) bidForTown(bank, lot, FIRST_TRADER + i);
    bank.tellChanges();
  });
  game.gmCommand('hammer', 'ends every auction', () => {
    for (const lot of bank.auctions) lot.time = 0;
  });
  game.gmCommand('trade', 'lets the town buy and sell at once', () => {
    trade(bank);
    bank.tellChanges();
  });
}
