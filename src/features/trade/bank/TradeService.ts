import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { SiegeEvent } from '../../../model/war/SiegeWarModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { TradeModel } from './TradeModel';
import { readListing, readTrade, STradeType, type TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';

/** How a change says that the listing is gone. */
const GONE = 2;
const AUCTIONS: readonly number[] = [STradeType.GUILD, STradeType.WORLD, STradeType.GUILD_Boss];

/** Where a listing stands, or stood; one of an unknown kind nowhere. */
function listsOf({ type, owner, bidders }: TradeRecord, isGone: boolean): TradeRecord[][] {
  const { myPutRecords, putMarketRecords, myTradeRecords, putTradeRecords } = TradeModel.ins();
  if (type === STradeType.PLAYER) return [owner === GConst.MYID ? myPutRecords : putMarketRecords];
  if (!AUCTIONS.includes(type)) return [];
  return isGone || bidders.includes(GConst.MYID) ? [myTradeRecords, putTradeRecords] : [putTradeRecords];
}

/** Puts a listing in the place of the one with its number, or takes that away. */
function updateRecord(list: TradeRecord[], record: TradeRecord, isGone: boolean): void {
  const known = list.findIndex(({ id }) => id === record.id);
  if (known < 0) {
    if (!isGone) list.push(record);
  } else if (isGone) list.splice(known, 1);
  else list[known] = record;
}

/** Speaks for the trading bank. The server tells by itself what is for sale. */
export class TradeService extends BaseService {
  /** Whether the past trades that were asked for only tell what was sold; the answers don't say it. */
  private readonly trades = this.question<{ areSales: boolean }>(Commands.C2116, 'anyNumber');
  /** The list that the player has asked for last. */
  private wanted: { areSales: boolean } | undefined;

  constructor() {
    super();
    // The holder of the city has auctions of his own.
    this.observe(SiegeEvent.GET_SEIGE_WARFARE_INFO, (_name, { guildChange }) => {
      if (guildChange) this.tell();
    });
    this.regOnce(Commands.C2113, Commands.C2114, Commands.C2115);
    const { C2111, C2112, C2113, C2114, C2115, C2116 } = Commands;
    for (const command of [C2111, C2112, C2113, C2114, C2115, C2116]) this.regNetMsg(command, this.parseData);
  }

  /** Puts something of the bag up for sale; the price is that of all of it. */
  sell(itemId: number, count: number, price: number): void {
    this.sendToServer(
      Commands.C2113,
      this.getBytes().writeUint32(itemId).writeUint32(count).writeUint32(price),
    );
  }

  /** Buys a listing, or bids for it. */
  buy(listing: number, price: number): void {
    this.sendToServer(Commands.C2114, this.getBytes().writeUint32(listing).writeUint32(1).writeUint32(price));
  }

  /** Takes back something that the player sells. */
  takeBack(listing: number): void {
    this.sendToServer(Commands.C2115, this.getBytes().writeUint32(listing));
  }

  /** Asks for past trades of a kind. */
  askForPastTrades(kind: number, subKind: number): void {
    this.askForTrades(kind, subKind, false);
  }

  /** Asks which past trades were sales, for a list of all. */
  askForSales(kind: number, subKind: number): void {
    this.askForTrades(kind, subKind, true);
  }

  private askForTrades(kind: number, subKind: number, areSales: boolean): void {
    const asked = { areSales };
    if (!areSales) this.wanted = asked;
    this.sendToServer(this.trades, this.getBytes().writeUint32(kind).writeUint32(subKind), asked);
  }

  private parseData(command: number, payload: GameByteArray): void {
    if (command === Commands.C2111) this.onAll(payload);
    else if (command === Commands.C2112) this.onChanges(payload);
    else if (command === Commands.C2116) this.onTrades(payload);
    else if (command !== Commands.C2115) this.onAnswer(command, payload.readUint8());
  }

  private onAll(payload: GameByteArray): void {
    const records = payload.readList(payload.readInt32(), () => readListing(payload));
    TradeModel.ins().clearListings();
    for (const record of records) for (const list of listsOf(record, false)) list.push(record);
    this.tell();
  }

  private onChanges(payload: GameByteArray): void {
    for (let left = payload.readInt32(); left > 0; left--) {
      const isGone = payload.readUint32() === GONE;
      const record = readListing(payload);
      for (const list of listsOf(record, isGone)) updateRecord(list, record, isGone);
    }
    this.tell();
  }

  private tell(): void {
    TradeModel.ins().updateMsgIcon();
    this.notify(TradeRecordEvent.UPDATE_TRADE_RECORD);
  }

  private onAnswer(command: number, result: number): void {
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
    const { answeredSubject: asked } = this.trades;
    if (asked?.areSales) {
      TradeModel.ins().mySales = trades;
      return;
    }
    if (asked && asked !== this.wanted) return;
    TradeModel.ins().myCompleteRecords = trades;
    this.notify(TradeRecordEvent.UPDATE_TRADE_COMPLETE_RECORD);
  }
}
