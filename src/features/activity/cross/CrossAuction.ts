import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Logger } from '../../../core/Logger';
import { serverNow } from '../../../core/serverDate';
import type { Period } from './periods';
import type { AuctionRow } from './records';

/** Rows of `CommonParams`: seconds of the whole auction, and of bidding on its first piece. */
const [WHOLE, FIRST_PIECE] = [22, 24];

interface Bid {
  /** Who has bid; 0 for nobody. */
  id: number;
  value: number;
  name: string;
}

const NO_BID: Bid = { id: 0, value: 0, name: '' };

export const isDemonScene = (scene: number = GConst.curSceneId): boolean =>
  scene === GConst.SCENE_YAOSHEN_BOSS || scene === GConst.SCENE_YAOSHEN_BOSS_1;

/** What the demon god has left comes under the hammer, piece by piece. */
export class CrossAuction {
  /** The pieces in their order, and their ids as the server names them. */
  auctionAry: readonly AuctionRow[] = [];
  paiPinAry: readonly number[] = [];
  yaoshenOpening = false;
  /** Every piece is done. */
  yaoshenHuoOver = false;
  acuStartTimes = 0;
  auctinEndTimes = 0;
  /** When bidding on the piece ends, and the pause after it; 0 while it is open. */
  endPaiTime = 0;
  duiEndTime = 0;
  /** The highest bid on the piece. */
  currPlayId = 0;
  currValue = 0;
  currName = '';
  /** The window has seen the last piece go, and when. */
  isPaiPinOver = false;
  paiMaiTimes = 0;
  private index = 0;
  private readonly bids = new Map<number, Bid>();

  /** The piece under the hammer; after the last one the auction is over. */
  get currPaiIdx(): number {
    return this.index;
  }

  set currPaiIdx(index: number) {
    this.index = index;
    this.yaoshenHuoOver = index >= this.auctionAry.length;
    if (this.yaoshenHuoOver) this.yaoshenOpening = false;
  }

  get isLastPiece(): boolean {
    return this.index === this.auctionAry.length - 1;
  }

  upActEndTime(end: number): void {
    this.auctinEndTimes = end;
    const [whole] = ConfigData.ins().CommonParams[WHOLE]?.Params ?? [];
    if (whole === undefined) return;
    this.acuStartTimes = end - whole;
    this.endPaiTime = this.acuStartTimes + (ConfigData.ins().CommonParams[FIRST_PIECE]?.Params?.[0] ?? 0);
  }

  /** Opens with these pieces. */
  open(end: number, index: number, pieces: readonly number[]): void {
    this.upActEndTime(end);
    this.yaoshenOpening = true;
    this.resetAucList();
    for (const id of pieces) this.paiMaiId = id;
    this.paiPinAry = pieces;
    this.currPaiIdx = index;
  }

  resetAucList(): void {
    this.auctionAry = [];
  }

  /** Adds a piece. */
  set paiMaiId(id: number) {
    const row = ConfigData.ins().CrossAuction[id];
    if (row) this.auctionAry = [...this.auctionAry, row];
    else Logger.warn('妖神拍卖配置有误！', id);
  }

  setLog(index: number, id: number, value: number, name: string): void {
    this.bids.set(index, { id, value, name });
    if (index === this.index) this.lead({ id, value, name });
  }

  getLog(index: number): Bid | undefined {
    return this.bids.get(index);
  }

  resetLog(): void {
    this.bids.clear();
  }

  resetData(): void {
    this.resetLog();
    this.lead(NO_BID);
    this.duiEndTime = this.endPaiTime = this.index = 0;
  }

  /** The player is where it is held, and may bid. */
  isShowAuc(): boolean {
    if (!this.yaoshenOpening || !isDemonScene()) return false;
    this.yaoshenOpening = this.auctinEndTimes >= serverNow() && this.index < this.auctionAry.length;
    return this.yaoshenOpening;
  }

  /** Every piece of what he has left at some time is sold, or the time for that is over. */
  isYaoOver([open, end]: Period): boolean {
    const { endPaiTime, paiMaiTimes, isPaiPinOver, auctinEndTimes, yaoshenHuoOver } = this;
    const isWithin = (time: number) => open < time && time < end;
    // It belongs to an earlier time.
    if (endPaiTime === 0 || endPaiTime < open) return false;
    if (isPaiPinOver && isWithin(endPaiTime) && isWithin(paiMaiTimes)) return true;
    return yaoshenHuoOver || (auctinEndTimes > 0 && auctinEndTimes < serverNow());
  }

  /** The window has seen the last piece go. */
  close(): void {
    this.yaoshenOpening = false;
    this.isPaiPinOver = true;
    this.paiMaiTimes = serverNow();
  }

  private lead({ id, value, name }: Bid): void {
    this.currPlayId = id;
    this.currValue = value;
    this.currName = name;
  }
}
