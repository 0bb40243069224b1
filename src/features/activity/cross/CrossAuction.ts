import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Logger } from '../../../core/Logger';
import { serverNow } from '../../../core/serverDate';
import type { Period } from './periods';
import type { AuctionRow } from './records';

/** Row of `CommonParams` with the length of the whole auction, in seconds. */
const AUCTION_SECONDS_ROW = 22;
/** Row of `CommonParams` with the seconds for bids on the first lot. */
const FIRST_LOT_SECONDS_ROW = 24;

interface Bid {
  /** Id of the player who has bid; 0 for nobody. */
  id: number;
  /** The price in ingots. */
  value: number;
  name: string;
}

const NO_BID: Bid = { id: 0, value: 0, name: '' };

export const isDemonScene = (scene: number = GConst.curSceneId): boolean =>
  scene === GConst.SCENE_YAOSHEN_BOSS || scene === GConst.SCENE_YAOSHEN_BOSS_1;

/**
 * The auction of the loot of the demon god, a boss. The lots are sold one after the other. All times are in server
 * seconds.
 */
export class CrossAuction {
  /** The lots in the order of their sale. */
  auctionAry: readonly AuctionRow[] = [];
  /** The ids of the lots. */
  paiPinAry: readonly number[] = [];
  yaoshenOpening = false;
  /** Whether all lots have been sold or withdrawn. */
  yaoshenHuoOver = false;
  acuStartTimes = 0;
  auctinEndTimes = 0;
  /** When the time for bids on the current lot ends. */
  endPaiTime = 0;
  /** When the pause after the current lot ends; 0 while players can bid on it. */
  duiEndTime = 0;
  /** Id of the player with the highest bid on the current lot; 0 for none. */
  currPlayId = 0;
  /** The highest bid on the current lot, in ingots. */
  currValue = 0;
  currName = '';
  /** Whether the player has seen in the auction's window that the last lot is over. */
  isPaiPinOver = false;
  /** When the player has seen that the last lot is over; 0 if he hasn't. */
  paiMaiTimes = 0;
  private index = 0;
  /** The highest bid on each lot, by the index of the lot. */
  private readonly bids = new Map<number, Bid>();

  /** Index of the current lot. After the last lot, it is the number of lots. */
  get currPaiIdx(): number {
    return this.index;
  }

  set currPaiIdx(index: number) {
    this.index = index;
    this.yaoshenHuoOver = index >= this.auctionAry.length;
    if (this.yaoshenHuoOver) this.yaoshenOpening = false;
  }

  get isLastLot(): boolean {
    return this.index === this.auctionAry.length - 1;
  }

  /** Sets the end of the auction. Its beginning and the time for the first lot are calculated from it. */
  upActEndTime(end: number): void {
    this.auctinEndTimes = end;
    const [auctionSeconds] = ConfigData.ins().CommonParams[AUCTION_SECONDS_ROW]?.Params ?? [];
    if (auctionSeconds === undefined) return;
    const firstLotSeconds = ConfigData.ins().CommonParams[FIRST_LOT_SECONDS_ROW]?.Params?.[0] ?? 0;
    this.acuStartTimes = end - auctionSeconds;
    this.endPaiTime = this.acuStartTimes + firstLotSeconds;
  }

  /** Begins an auction. `end` is the time at which it ends, and `index` the current lot. */
  open(end: number, index: number, lotIds: readonly number[]): void {
    this.upActEndTime(end);
    this.yaoshenOpening = true;
    this.resetAucList();
    for (const id of lotIds) this.paiMaiId = id;
    this.paiPinAry = lotIds;
    this.currPaiIdx = index;
  }

  resetAucList(): void {
    this.auctionAry = [];
  }

  /** Setting this property adds the lot with that id to `auctionAry`. */
  set paiMaiId(id: number) {
    const row = ConfigData.ins().CrossAuction[id];
    if (row) this.auctionAry = [...this.auctionAry, row];
    else Logger.warn('妖神拍卖配置有误！', id);
  }

  /** Stores the highest bid on a lot. */
  setLog(index: number, id: number, value: number, name: string): void {
    this.bids.set(index, { id, value, name });
    if (index === this.index) this.setHighestBid({ id, value, name });
  }

  /** The highest bid on a lot. */
  getLog(index: number): Bid | undefined {
    return this.bids.get(index);
  }

  resetLog(): void {
    this.bids.clear();
  }

  resetData(): void {
    this.resetLog();
    this.setHighestBid(NO_BID);
    this.duiEndTime = 0;
    this.endPaiTime = 0;
    this.index = 0;
  }

  /**
   * Whether the player can take part in the auction: he is on its map, and it isn't over. Closes the auction if its time
   * is up.
   */
  isShowAuc(): boolean {
    if (!this.yaoshenOpening || !isDemonScene()) return false;
    this.yaoshenOpening = this.auctinEndTimes >= serverNow() && this.index < this.auctionAry.length;
    return this.yaoshenOpening;
  }

  /** Whether the loot of one appearance of the demon god has been auctioned already. */
  isYaoOver([appearsAt, leavesAt]: Period): boolean {
    const { endPaiTime, paiMaiTimes, isPaiPinOver, auctinEndTimes, yaoshenHuoOver } = this;
    const isDuringAppearance = (time: number) => appearsAt < time && time < leavesAt;
    const isEarlierAuction = endPaiTime === 0 || endPaiTime < appearsAt;
    if (isEarlierAuction) return false;
    if (isPaiPinOver && isDuringAppearance(endPaiTime) && isDuringAppearance(paiMaiTimes)) return true;
    return yaoshenHuoOver || (auctinEndTimes > 0 && auctinEndTimes < serverNow());
  }

  /** Ends the auction for the player, after its window has shown that the last lot is over. */
  close(): void {
    this.yaoshenOpening = false;
    this.isPaiPinOver = true;
    this.paiMaiTimes = serverNow();
  }

  private setHighestBid({ id, value, name }: Bid): void {
    this.currPlayId = id;
    this.currValue = value;
    this.currName = name;
  }
}
