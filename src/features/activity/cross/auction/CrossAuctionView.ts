import { single } from '../../../../core/BaseClass';
import { ColorConst } from '../../../../core/ColorConst';
import { CrossEvent } from '../../../../core/events/CrossEvent';
import { MyselfEvent } from '../../../../core/events/MyselfEvent';
import { GameGlobal } from '../../../../core/GameGlobal';
import { GConst } from '../../../../core/GConst';
import { GOperation } from '../../../../core/GOperation';
import { notices } from '../../../../core/notices';
import { TimerManager } from '../../../../core/TimerManager';
import { BaseView } from '../../../../core/windows/BaseView';
import { CrossAuctionBinder, UI_AuctionView, type UI_saleItem } from '../../../../gen/CrossAuction';
import { PlatHelper } from '../../../../model/platform/PlatHelper';
import { RoleModel } from '../../../../model/role/RoleModel';
import { M2666Server } from '../../../../net/M2666Server';
import type { UiObject } from '../../../../toolkit';
import type { ItemBigGrid } from '../../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { Steadiness } from '../../../../ui/Steadiness';
import { goHome } from '../../../../world/travel';
import type { CrossAuction } from '../CrossAuction';
import { CrossModel } from '../CrossModel';
import { CrossService } from '../CrossService';
import { now } from '../periods';
import type { AuctionRow } from '../records';
import { AuctionAlert } from './AuctionAlert';
import { biddingOf } from './bidding';
import { pieceOf } from './pieceOf';

const Page = { waiting: 0, bidding: 1, pause: 2, over: 3 } as const;
const Piece = { ahead: 0, now: 1, sold: 2, unsold: 3 } as const;
const WINDOW = GConst.WINDOW_MODULE_CROSS_AUCTION;
/** The channel of small commands hears that the window was opened. */
const OPENED = { type: 27, sub: 1 };
const SECOND_MS = 1000;
const CLOCK_MS = 50;
/** After the auction the player is led home so many seconds later. */
const RETURN_SECONDS = 10;

const lang = (key: string, ...words: unknown[]) => GameGlobal.ins.getLang(key, ...words);

/** What the demon god has left is sold piece by piece to those who are there. */
export class CrossAuctionView extends BaseView<UI_AuctionView> {
  private isWaiting = false;
  private isOver = false;
  private returnsIn = RETURN_SECONDS;
  /** The piece for which the player's own bid stands in the field. */
  private typedFor = -1;
  private bidding = biddingOf(0, 0);
  /** Others bid while the player's pointer comes down. */
  private readonly steadiness = new Steadiness<'least' | 'typed'>();
  /** Left for bids on the piece. */
  private milliseconds = 0;

  constructor() {
    super(UI_AuctionView);
    this.isEsc = false;
    CrossAuctionBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_saleList.renderOwner = this;
    view.m_saleList.itemRenderer = this.showPiece;
    view.m_auctionBtn1.onClick(this, this.bidLeast);
    view.m_auctionBtn2.onClick(this, this.bidTyped);
    view.m_inTxt.listen('input', this, this.showDifference);
    this.center(true);
  }

  override onShown(): void {
    CrossService.ins().allowBid();
    this.scope.on(CrossEvent.THE_OPEN_AUCTION, this.onOpened);
    this.scope.on(CrossEvent.UPDATE_AUCTION_MESSAGE, this.draw);
    this.scope.on(MyselfEvent.MONEY_CHANGE, this.colourLeast);
    M2666Server.ins().reqCMD2666(OPENED.type, OPENED.sub, WINDOW);
    this.returnsIn = RETURN_SECONDS;
    this.isOver = false;
    this.typedFor = -1;
    this.view.m_endTxt.text = '';
    this.isWaiting = now() < this.auction.acuStartTimes;
    this.scope.loop(SECOND_MS, this.onSecond);
    this.turn(this.isWaiting ? Page.waiting : Page.bidding);
    this.list();
    if (this.isWaiting) this.onSecond();
    else this.draw();
  }

  override onHide(): void {
    single(AuctionAlert).hide();
    notices.withdraw(this);
  }

  private get auction(): CrossAuction {
    return CrossModel.ins.auction;
  }

  private get piece(): AuctionRow | undefined {
    return this.auction.auctionAry[this.auction.currPaiIdx];
  }

  private list(): void {
    const { length } = this.auction.auctionAry;
    this.view.m_saleList.numItems = length;
    this.view.m_none.visible = length === 0;
  }

  private turn(page: number): void {
    this.view.m_c1.selectedIndex = page;
  }

  private get page(): number {
    return this.view.m_c1.selectedIndex;
  }

  // As time goes by

  private onSecond(turns = 1): void {
    const { view, auction } = this;
    if (this.isWaiting) {
      const left = auction.acuStartTimes - now();
      if (left > 0) {
        view.m_startTxt.text = `${Math.ceil(left)}`;
      } else {
        this.isWaiting = this.isOver = false;
        this.turn(Page.bidding);
        this.draw();
      }
    }
    if (this.page === Page.bidding && !this.isOver) {
      const left = auction.auctinEndTimes - now();
      if (left <= 0) {
        this.isOver = true;
        this.goHomeSoon();
        return;
      }
      view.m_endTxt.text = GOperation.getFormatTime2(left);
    }
    if (this.isOver) {
      this.returnsIn -= turns;
      this.goHomeSoon();
    }
    if (this.page === Page.pause) this.countPause();
  }

  private countPause(): void {
    const left = this.auction.duiEndTime - now();
    single(AuctionAlert).showSeconds(left);
    if (left > 0) return;
    this.turn(Page.bidding);
    single(AuctionAlert).hide();
  }

  private goHomeSoon(): void {
    if (this.returnsIn <= 0) this.goHome();
    else notices.offer(lang('Auction_4', this.returnsIn), this, { label: '确定', run: () => this.goHome() });
  }

  private goHome(): void {
    if (!this.isShowing) return;
    notices.withdraw(this);
    goHome();
    this.hide();
  }

  private onOpened(): void {
    const isAhead = now() < this.auction.acuStartTimes;
    this.list();
    if (this.page === Page.bidding && isAhead) {
      this.isWaiting = true;
      this.turn(Page.waiting);
      this.onSecond();
    } else if (this.page === Page.waiting && !isAhead) {
      this.isWaiting = false;
      this.turn(Page.bidding);
      this.draw();
    }
  }

  // The piece under the hammer

  private draw(): void {
    const { auction, piece } = this;
    if (this.isWaiting) return;
    this.list();
    if (!piece) {
      if (auction.currPaiIdx === auction.auctionAry.length) this.end();
      else {
        this.isOver = true;
        this.goHomeSoon();
      }
      return;
    }
    if (auction.duiEndTime > 0 && auction.isLastPiece) {
      this.end();
      return;
    }
    this.showClock();
    this.showBid(piece);
    if (auction.duiEndTime > now()) {
      this.pause();
      return;
    }
    if (this.page === Page.pause) {
      this.turn(Page.bidding);
      single(AuctionAlert).hide();
    }
    this.showChoice(piece);
  }

  private end(): void {
    const { auction } = this;
    auction.yaoshenOpening = false;
    auction.isPaiPinOver = true;
    auction.paiMaiTimes = now();
    this.turn(Page.over);
    single(AuctionAlert).hide();
  }

  private showClock(): void {
    this.milliseconds = (this.auction.endPaiTime - now()) * 1000;
    if (this.milliseconds > 0) this.scope.loop(CLOCK_MS, this.onTick);
  }

  private onTick(turns = 1): void {
    this.milliseconds = Math.max(this.milliseconds - CLOCK_MS * turns, 0);
    this.view.m_timeTxt.text = GOperation.getDaoTime2ms(this.milliseconds);
    if (this.milliseconds === 0) this.stopClock();
  }

  private stopClock(): void {
    TimerManager.clear(this, this.onTick);
  }

  private pause(): void {
    const { auction } = this;
    const next = auction.auctionAry[auction.currPaiIdx + 1];
    this.turn(Page.pause);
    this.stopClock();
    this.view.m_timeTxt.text = '';
    // Until the server tells of the next piece there is nothing to bid for.
    this.allowBids(false);
    if (next) single(AuctionAlert).open(next);
    this.countPause();
  }

  private showBid({ basePrice }: AuctionRow): void {
    const { view, auction } = this;
    this.bidding = biddingOf(basePrice, auction.currValue);
    const isLed = auction.currValue > 0;
    view.m_nameTxt.text = isLed ? auction.currName : '';
    view.m_ttname.text = isLed ? '当前竞价：' : '起拍价格：';
    view.m_qipaiTxt.text = `${this.bidding.current}`;
  }

  private showChoice(piece: AuctionRow): void {
    const { view, auction } = this;
    const isMine = auction.currPlayId !== 0 && auction.currPlayId === GConst.MYID;
    this.allowBids(!isMine);
    view.m_imggao.visible = isMine;
    view.m_priceTxt1.text = lang('Auction_6', this.bidding.step);
    const least = `${this.bidding.least}`;
    if (view.m_valueTxt.text !== least) this.steadiness.hasMoved('least');
    view.m_valueTxt.text = least;
    this.colourLeast();
    const item = pieceOf(piece, 1);
    (view.m_actItem as ItemBigGrid).setData(item);
    view.m_itemName.text = item.name;
    // What the player is typing stays.
    const { m_inTxt: field } = view;
    const isTyping = field.focused && field.text !== '' && this.typedFor === auction.currPaiIdx;
    this.typedFor = auction.currPaiIdx;
    if (!isTyping && field.text !== least) {
      this.steadiness.hasMoved('typed');
      field.text = least;
    }
    this.showDifference();
  }

  private allowBids(isAllowed: boolean): void {
    for (const button of [this.view.m_auctionBtn1, this.view.m_auctionBtn2]) button.enabled = isAllowed;
  }

  private colourLeast(): void {
    const isEnough = this.bidding.least <= RoleModel.ins().info.ingot;
    this.view.m_valueTxt.color = isEnough ? ColorConst.GREEN : ColorConst.RED;
  }

  private showDifference(): void {
    const typed = Number.parseInt(this.view.m_inTxt.text, 10);
    if (Number.isNaN(typed)) return;
    const { current, least } = this.bidding;
    const [colour, text] =
      typed < current ? ['ff0000', `-${least - typed}`] : ['00ff00', `+${typed - current}`];
    this.view.m_priceTxt2.text = lang('Auction_7', colour, text);
  }

  private bidLeast(): void {
    if (this.steadiness.isSteady('least')) this.bid(this.bidding.least);
  }

  private bidTyped(): void {
    if (!this.steadiness.isSteady('typed')) return;
    const price = Number.parseInt(this.view.m_inTxt.text, 10);
    if (price >= this.bidding.least) this.bid(price);
    else notices.tip(lang('Auction_2'));
  }

  private bid(price: number): void {
    if (price > RoleModel.ins().info.ingot) PlatHelper.ins().offerRecharge();
    else CrossService.ins().reqM2514(price);
  }

  private showPiece(index: number, item: UiObject): void {
    const cell = item as UI_saleItem;
    const { auction } = this;
    const bid = auction.getLog(index);
    const isPast = index < auction.currPaiIdx && !this.isWaiting;
    const isNow = index === auction.currPaiIdx && !this.isWaiting;
    cell.selected = isNow;
    cell.m_c1.selectedIndex = isNow
      ? Piece.now
      : isPast
        ? bid?.name
          ? Piece.sold
          : Piece.unsold
        : Piece.ahead;
    cell.m_sname.text = isPast ? (bid?.name ?? '') : '';
    cell.m_ybTxt.text = isPast && bid?.name ? `${bid.value}` : '';
    (cell.m_item as ItemGrid).setData(pieceOf(auction.auctionAry[index]));
  }
}
