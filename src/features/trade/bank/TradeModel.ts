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

/** The opening rule of the trading bank. */
const OPENING = 59;
const NOTICE = 1001;
const NO_ROLE_YET_MS = 2000;
/** Row of `CommonParams` with the tax in percent and the most sales of a player. */
const RULES = 108;
/** Seconds between two things that a player puts up for sale. */
export const PUT_CD = 3;

/** Auctions of guilds are for their members, those of the siege for who holds the city. */
function isForPlayer({ type, guildId }: TradeRecord): boolean {
  if (type === STradeType.GUILD) return SiegeWarModel.ins().checkEnterGuildIsUs();
  return guildId === 0 || guildId === RoleModel.ins().info.guildid;
}

/** What the trading bank has for sale, and what the player has to do with it. */
export class TradeModel extends BaseClass {
  /** Auctions, in the order in which they came. */
  putTradeRecords: TradeRecord[] = [];
  /** What other players sell. */
  putMarketRecords: TradeRecord[] = [];
  /** Auctions in which the player has bid. */
  myTradeRecords: TradeRecord[] = [];
  /** What the player sells. */
  myPutRecords: TradeRecord[] = [];
  myCompleteRecords: readonly TradeCompleteRecord[] = [];
  /** Those past trades in which the player has sold something. */
  mySales: readonly TradeCompleteRecord[] = [];
  lastPutMarketTime = GConst.MY_LOGIN_INFO.serverTime - PUT_CD;
  /** When the player last looked at the auctions; 0 for never. */
  lastShowTradingTime = 0;
  /** He looks at them now: whatever comes is seen at once. */
  isWatched = false;

  private tradeCfgData: Map<number, LotRow> | undefined;

  constructor() {
    super();
    RedPointManager.ins().setNodeChildren(RedGroupEnum.TradeEntrance, RedUnitEnum.TradeMyAuctionRecord);
    Observer.ins().register(GameEvent.FUNC_HAS_OPEN, this, this.checkOpenSystem);
    Observer.ins().register(SettingDataEvent.OTHER_SETTING_DATA, this, () => {
      this.setLastShowTime();
      // The auctions may have come before.
      this.updateMsgIcon();
    });
    this.setLastShowTime();
  }

  clearListings(): void {
    this.putTradeRecords = [];
    this.putMarketRecords = [];
    this.myTradeRecords = [];
    this.myPutRecords = [];
  }

  /** What the server keeps of every sale, in percent. */
  get tax(): number {
    return ConfigData.ins().CommonParams[RULES]?.Params?.[0] ?? 0;
  }

  get mostSales(): number {
    return ConfigData.ins().CommonParams[RULES]?.Params?.[1] ?? 0;
  }

  getTradeCenterRegularById(itemId: number): LotRow | undefined {
    this.tradeCfgData ??= new Map(
      Object.values(ConfigData.ins().TradeCenterRegular).map((row) => [row.entry, row]),
    );
    return this.tradeCfgData.get(itemId);
  }

  /** What the player carries and may sell. */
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

  /** Trades have no numbers; one is known by all that it says. */
  isSale({ id, time, price, num }: TradeCompleteRecord): boolean {
    return this.mySales.some(
      (one) => one.time === time && one.id === id && one.price === price && one.num === num,
    );
  }

  /** Somebody has bid more than the player. */
  checkItemBelong(): boolean {
    return this.myTradeRecords.some(({ bidder }) => bidder !== GConst.MYID);
  }

  /** There are auctions that the player hasn't seen. */
  checkHasNewItem(): boolean {
    const { isWatched, auctions, lastShowTradingTime } = this;
    return !isWatched && auctions.some(({ putaway_time }) => putaway_time > lastShowTradingTime);
  }

  checkRedPoint(): boolean {
    return this.checkItemBelong() || this.checkHasNewItem();
  }

  /** Has a notice tell the player of auctions, or takes it back. */
  updateMsgIcon(isForced = false): void {
    if (RoleModel.ins().info.level === 0) {
      TimerManager.once(NO_ROLE_YET_MS, this, this.updateAgain);
      return;
    }
    const isWanted = ViewOpenManager.ins().checkOpenByKey(OPENING) && (isForced || this.checkRedPoint());
    pendingMessages.setWaiting(isWanted, MessageKind.Auction, NOTICE);
  }

  readonly sortTradeFun = (a: TradeRecord, b: TradeRecord): number => a.type - b.type;

  private readonly updateAgain = (): void => this.updateMsgIcon();

  private setLastShowTime(): void {
    this.lastShowTradingTime = SettingModel.ins().otherSettingData[OtherSettingKey.KEY_10001] ?? 0;
  }

  private checkOpenSystem(info: unknown): void {
    if ((info as { key?: number }).key === OPENING && this.lastShowTradingTime === 0)
      this.updateMsgIcon(true);
  }
}
