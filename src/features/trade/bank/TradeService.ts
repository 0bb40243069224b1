import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { SiegeEvent } from '../../../model/war/SiegeWarModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { TradeModel } from './TradeModel';
import { readListing, readTrade, STradeType, type TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';

/** Marks a record as removed in the server's message about changes. */
const REMOVED = 2;
const AUCTION_TYPES: readonly number[] = [STradeType.GUILD, STradeType.WORLD, STradeType.GUILD_Boss];

/** The lists in `TradeModel` that contain a record. A record of an unknown type is in none. */
function listsOf({ type, owner, bidders }: Pick<TradeRecord, 'type' | 'owner' | 'bidders'>): TradeRecord[][] {
  const { myPutRecords, putMarketRecords, myTradeRecords, putTradeRecords } = TradeModel.ins();
  if (type === STradeType.PLAYER) return [owner === GConst.MYID ? myPutRecords : putMarketRecords];
  if (!AUCTION_TYPES.includes(type)) return [];
  return bidders.includes(GConst.MYID) ? [myTradeRecords, putTradeRecords] : [putTradeRecords];
}

/** Replaces the record with the same id, or adds a new one at the end. */
function storeRecord(list: TradeRecord[], record: TradeRecord): void {
  const index = list.findIndex(({ id }) => id === record.id);
  if (index < 0) list.push(record);
  else list[index] = record;
}

/** Removes a record from all lists that can contain one of its type. */
function removeRecord({ id, type, owner }: TradeRecord): void {
  // An auction is removed from the own player's bids even if the record doesn't name him as a bidder.
  const lists = listsOf({ type, owner, bidders: [GConst.MYID] });
  for (const list of lists) {
    const index = list.findIndex((record) => record.id === id);
    if (index >= 0) list.splice(index, 1);
  }
}

/** A request for past trades. The answer doesn't name its request, so it is kept until then. */
interface TradeQuery {
  /** Whether the request only finds out which trades were sales. */
  areSales: boolean;
}

/** Sends requests about the trading bank. The server sends everything that is for sale without being asked. */
export class TradeService extends BaseService {
  /** The open requests for past trades. */
  private readonly trades = this.question<TradeQuery>(Commands.C2116, 'anyNumber');
  /** The last request for trades that the window shows. Answers to earlier ones are ignored. */
  private lastQuery: TradeQuery | undefined;

  constructor() {
    super();
    this.observe(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.onSiegeInfo);
    this.regOnce(Commands.C2113, Commands.C2114, Commands.C2115);
    const { C2111, C2112, C2113, C2114, C2115, C2116 } = Commands;
    for (const command of [C2111, C2112, C2113, C2114, C2115, C2116]) this.regNetMsg(command, this.parseData);
  }

  /** Puts up an item for sale. `itemId` is its id in the bag, and `price` the price for all of them together. */
  sell(itemId: number, count: number, price: number): void {
    this.sendToServer(
      Commands.C2113,
      this.getBytes().writeUint32(itemId).writeUint32(count).writeUint32(price),
    );
  }

  /** Buys an item, or bids this price in an auction. `record` is the id of the sale or auction. */
  buy(record: number, price: number): void {
    this.sendToServer(Commands.C2114, this.getBytes().writeUint32(record).writeUint32(1).writeUint32(price));
  }

  /** Ends a sale of the own player. `record` is its id. */
  takeBack(record: number): void {
    this.sendToServer(Commands.C2115, this.getBytes().writeUint32(record));
  }

  /** Asks for the past trades that the window shows. */
  askForPastTrades(kind: number, subKind: number): void {
    this.lastQuery = { areSales: false };
    this.sendQuery(kind, subKind, this.lastQuery);
  }

  /** Asks for the past sales. With them, a list of all trades can show which ones were sales. */
  askForSales(kind: number, subKind: number): void {
    this.sendQuery(kind, subKind, { areSales: true });
  }

  private sendQuery(kind: number, subKind: number, query: TradeQuery): void {
    this.sendToServer(this.trades, this.getBytes().writeUint32(kind).writeUint32(subKind), query);
  }

  private parseData(command: number, payload: GameByteArray): void {
    if (command === Commands.C2111) this.onAll(payload);
    else if (command === Commands.C2112) this.onChanges(payload);
    else if (command === Commands.C2116) this.onTrades(payload);
    else if (command !== Commands.C2115) this.onResult(command, payload.readUint8());
  }

  /** Replaces all records by the server's full list of what is for sale. */
  private onAll(payload: GameByteArray): void {
    const records = payload.readList(payload.readInt32(), () => readListing(payload));
    TradeModel.ins().clearListings();
    for (const record of records) {
      for (const list of listsOf(record)) list.push(record);
    }
    this.announceChange();
  }

  /** Stores the new and changed records that the server has sent, and removes those that are no longer for sale. */
  private onChanges(payload: GameByteArray): void {
    for (let left = payload.readInt32(); left > 0; left--) {
      const isRemoved = payload.readUint32() === REMOVED;
      const record = readListing(payload);
      if (isRemoved) {
        removeRecord(record);
      } else {
        for (const list of listsOf(record)) storeRecord(list, record);
      }
    }
    this.announceChange();
  }

  private onSiegeInfo(_name: string, { guildChange }: { guildChange?: boolean }): void {
    // Some auctions are only for the guild that holds the city.
    if (guildChange) this.announceChange();
  }

  private announceChange(): void {
    TradeModel.ins().updateMsgIcon();
    this.notify(TradeRecordEvent.UPDATE_TRADE_RECORD);
  }

  /** The server has accepted or refused a sale or a purchase. */
  private onResult(command: number, result: number): void {
    if (result !== 0) {
      this.showCmdError(command, result);
      return;
    }
    if (command !== Commands.C2113) return;
    notices.tip('上架成功');
    TradeModel.ins().lastPutMarketTime = GConst.MY_LOGIN_INFO.serverTime;
  }

  private onTrades(payload: GameByteArray): void {
    const trades = payload.readList(payload.readInt32(), () => readTrade(payload));
    const query = this.trades.answeredSubject;
    if (query?.areSales) {
      TradeModel.ins().mySales = trades;
      return;
    }
    if (query && query !== this.lastQuery) return;
    TradeModel.ins().myCompleteRecords = trades;
    this.notify(TradeRecordEvent.UPDATE_TRADE_COMPLETE_RECORD);
  }
}
