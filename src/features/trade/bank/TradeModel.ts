import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { TimerManager } from '../../../core/TimerManager';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum, RedUnitEnum } from '../../../model/red/redIds';
import { RoleModel } from '../../../model/role/RoleModel';
import { OtherSettingKey } from '../../../model/settings/OtherSettingKey';
import { SettingDataEvent } from '../../../model/settings/SettingDataEvent';
import { SettingModel } from '../../../model/settings/SettingModel';
import { type LotRow, onGoodCanSell } from '../../../model/trade/market';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { STradeType, type TradeCompleteRecord, type TradeRecord } from './TradeRecord';

/** Id of the rule that opens the trading bank. */
const OPENING_RULE = 59;
/** Id of the pending message about auctions. */
const MESSAGE_ID = 1001;
/** The icon is checked again after this time if the player's record hasn't arrived yet. */
const RETRY_MS = 2000;
/** Row of `CommonParams` with the tax in percent and the largest number of sales. */
const RULES = 108;
/** Seconds that must pass before the player can put up the next item for sale. */
export const PUT_CD = 3;

/**
 * Whether the own player may bid in an auction. Those of the type `GUILD` are for the guild that holds the city; others
 * may be reserved for the guild that they name.
 */
function isForPlayer({ type, guildId }: TradeRecord): boolean {
  if (type === STradeType.GUILD) return SiegeWarModel.ins().checkEnterGuildIsUs();
  return guildId === 0 || guildId === RoleModel.ins().info.guildid;
}

/** Everything that is for sale in the trading bank, and the own player's sales, bids and past trades. */
export class TradeModel extends BaseClass {
  /** All auctions, oldest first. */
  putTradeRecords: TradeRecord[] = [];
  /** The items that other players sell. */
  putMarketRecords: TradeRecord[] = [];
  /** The auctions in which the own player has bid. */
  myTradeRecords: TradeRecord[] = [];
  /** The items that the own player sells. */
  myPutRecords: TradeRecord[] = [];
  /** The past trades that the player has asked for last. */
  myCompleteRecords: readonly TradeCompleteRecord[] = [];
  /** The past trades in which the own player was the seller. */
  mySales: readonly TradeCompleteRecord[] = [];
  /** When the player last put up an item for sale, in Unix seconds. */
  lastPutMarketTime = GConst.MY_LOGIN_INFO.serverTime - PUT_CD;
  /** When the player last saw the list of auctions, in Unix seconds; 0 for never. */
  lastShowTradingTime = 0;
  /** Whether the list of auctions is open. Then new auctions count as seen. */
  isWatched = false;

  private tradeCfgData: Map<number, LotRow> | undefined;

  constructor() {
    super();
    RedPointManager.ins().setNodeChildren(RedGroupEnum.TradeEntrance, RedUnitEnum.TradeMyAuctionRecord);
    Observer.ins().register(GameEvent.FUNC_HAS_OPEN, this, this.checkOpenSystem);
    Observer.ins().register(SettingDataEvent.OTHER_SETTING_DATA, this, this.onSettings);
    this.setLastShowTime();
  }

  /** Forgets everything that is for sale. Past trades stay. */
  clearListings(): void {
    this.putTradeRecords = [];
    this.putMarketRecords = [];
    this.myTradeRecords = [];
    this.myPutRecords = [];
  }

  /** The part of the price that the server keeps, in percent. */
  get tax(): number {
    return ConfigData.ins().CommonParams[RULES]?.Params?.[0] ?? 0;
  }

  /** How many items a player can sell at the same time. */
  get maxSales(): number {
    return ConfigData.ins().CommonParams[RULES]?.Params?.[1] ?? 0;
  }

  /** The table row of an item that the server auctions. */
  getTradeCenterRegularById(itemId: number): LotRow | undefined {
    this.tradeCfgData ??= new Map(
      Object.values(ConfigData.ins().TradeCenterRegular).map((row) => [row.entry, row]),
    );
    return this.tradeCfgData.get(itemId);
  }

  /** The items in the player's bag that he may sell. */
  getBagCanSellItems(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .filter((item) => item.bind !== 1 && onGoodCanSell(item.configId))
      .sort((a, b) => a.index - b.index);
  }

  /** The auctions in which the player may bid. */
  get auctions(): TradeRecord[] {
    return this.putTradeRecords.filter(isForPlayer);
  }

  /** Whether the own player was the seller in a past trade. Trades have no ids, so all their fields are compared. */
  isSale({ id, time, price, num }: TradeCompleteRecord): boolean {
    return this.mySales.some(
      (sale) => sale.time === time && sale.id === id && sale.price === price && sale.num === num,
    );
  }

  /** Whether another player has made a higher bid in an auction in which the own player has bid. */
  checkItemBelong(): boolean {
    return this.myTradeRecords.some(({ bidder }) => bidder !== GConst.MYID);
  }

  /** Whether there are auctions that the player hasn't seen yet. */
  checkHasNewItem(): boolean {
    const { isWatched, auctions, lastShowTradingTime } = this;
    return !isWatched && auctions.some(({ putaway_time }) => putaway_time > lastShowTradingTime);
  }

  checkRedPoint(): boolean {
    return this.checkItemBelong() || this.checkHasNewItem();
  }

  /** Shows or removes the icon for auctions. With `isForced`, it appears even if there is nothing new. */
  updateMsgIcon(isForced = false): void {
    if (RoleModel.ins().info.level === 0) {
      TimerManager.once(RETRY_MS, this, this.updateAgain);
      return;
    }
    const isOpen = ViewOpenManager.ins().checkOpenByKey(OPENING_RULE);
    const isNeeded = isOpen && (isForced || this.checkRedPoint());
    pendingMessages.setWaiting(isNeeded, MessageKind.Auction, MESSAGE_ID);
  }

  readonly sortTradeFun = (a: TradeRecord, b: TradeRecord): number => a.type - b.type;

  private readonly updateAgain = (): void => this.updateMsgIcon();

  private onSettings(): void {
    this.setLastShowTime();
    // The auctions may have arrived before the settings.
    this.updateMsgIcon();
  }

  /** Reads from the player's settings when he last saw the list of auctions. */
  private setLastShowTime(): void {
    this.lastShowTradingTime = SettingModel.ins().otherSettingData[OtherSettingKey.KEY_10001] ?? 0;
  }

  /** Shows the icon when the trading bank has just been opened to the player. */
  private checkOpenSystem(info: unknown): void {
    const isTradingBank = (info as { key?: number }).key === OPENING_RULE;
    if (isTradingBank && this.lastShowTradingTime === 0) this.updateMsgIcon(true);
  }
}
