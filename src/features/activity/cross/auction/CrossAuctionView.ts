import { singleton } from '../../../../core/BaseClass';
import { CrossEvent } from '../../../../core/events/CrossEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { serverNow } from '../../../../core/serverDate';
import { Lang } from '../../../../core/texts/Lang';
import { daysAndClockText } from '../../../../core/texts/times';
import { BaseView } from '../../../../core/windows/BaseView';
import { CrossAuctionBinder, UI_AuctionView, type UI_saleItem } from '../../../../gen/CrossAuction';
import { M2666Server } from '../../../../net/M2666Server';
import type { UiObject } from '../../../../toolkit';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { goHome } from '../../../../world/travel';
import type { CrossAuction } from '../CrossAuction';
import { CrossModel } from '../CrossModel';
import type { AuctionRow } from '../records';
import { AuctionAlert } from './AuctionAlert';
import { BiddingPage } from './BiddingPage';
import { Phase, phaseOf } from './phases';
import { pieceOf } from './pieceOf';

const Piece = { ahead: 0, now: 1, sold: 2, unsold: 3 } as const;
/** The channel of small commands hears that the window was opened. */
const OPENED = { type: 27, sub: 1 };
const SECOND_MS = 1000;
/** When the time for the auction is up the player is led home so many seconds later. */
const RETURN_SECONDS = 10;

/** What the demon god has left is sold piece by piece to those who are there. */
export class CrossAuctionView extends BaseView<UI_AuctionView> {
  private bidding!: BiddingPage;
  /** When the player is led home; 0 while the auction goes on. */
  private leavesAt = 0;

  constructor() {
    super(UI_AuctionView);
    this.isEsc = false;
    CrossAuctionBinder.bindAll();
  }

  override InitUI(): void {
    const { m_saleList } = this.view;
    m_saleList.renderOwner = this;
    m_saleList.itemRenderer = this.showPiece;
    this.bidding = new BiddingPage(this.view);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(CrossEvent.THE_OPEN_AUCTION, this.draw);
    this.scope.on(CrossEvent.UPDATE_AUCTION_MESSAGE, this.draw);
    M2666Server.ins().ask(OPENED.type, OPENED.sub, GConst.WINDOW_MODULE_CROSS_AUCTION);
    this.leavesAt = 0;
    this.view.m_endTxt.text = '';
    this.bidding.begin(this.scope);
    this.scope.loop(SECOND_MS, this.onSecond);
    this.draw();
  }

  override onHide(): void {
    singleton(AuctionAlert).hide();
    notices.withdraw(this);
  }

  private get auction(): CrossAuction {
    return CrossModel.ins().auction;
  }

  private get piece(): AuctionRow | undefined {
    return this.auction.auctionAry[this.auction.currPaiIdx];
  }

  private get phase(): number {
    return this.view.m_c1.selectedIndex;
  }

  /** Shows what the auction is at. */
  private draw(): void {
    const { view, auction, piece } = this;
    const phase = phaseOf(auction);
    view.m_c1.selectedIndex = phase;
    view.m_saleList.numItems = auction.auctionAry.length;
    view.m_none.visible = auction.auctionAry.length === 0;
    if (piece && phase !== Phase.waiting) this.bidding.show(auction, piece);
    if (phase === Phase.pause) singleton(AuctionAlert).open(auction.auctionAry[auction.currPaiIdx + 1]);
    else singleton(AuctionAlert).hide();
    if (phase === Phase.over) auction.close();
    this.showTime();
  }

  private onSecond(): void {
    if (phaseOf(this.auction) === this.phase) this.showTime();
    else this.draw();
  }

  /** How long what the auction is at still lasts. */
  private showTime(): void {
    const { view, auction, phase } = this;
    const time = serverNow();
    const isStranded = phase === Phase.bidding && (!this.piece || auction.auctinEndTimes <= time);
    if (phase === Phase.waiting) view.m_startTxt.text = `${Math.ceil(auction.acuStartTimes - time)}`;
    else if (phase === Phase.pause) singleton(AuctionAlert).showSeconds(auction.duiEndTime - time);
    else if (isStranded) this.leaveSoon();
    else view.m_endTxt.text = daysAndClockText(auction.auctinEndTimes - time);
  }

  private leaveSoon(): void {
    this.leavesAt ||= serverNow() + RETURN_SECONDS;
    const left = Math.ceil(this.leavesAt - serverNow());
    if (left <= 0) this.leave();
    else
      notices.offer(Lang.get('Auction_4', left), this, {
        label: '确定',
        run: () => this.leave(),
      });
  }

  private leave(): void {
    if (!this.isShowing) return;
    notices.withdraw(this);
    goHome();
    this.hide();
  }

  private showPiece(index: number, item: UiObject): void {
    const cell = item as UI_saleItem;
    const { auction, phase } = this;
    const bid = auction.getLog(index);
    const hasBegun = phase !== Phase.waiting && index <= auction.currPaiIdx;
    // Until the hammer falls for it.
    const isNow = hasBegun && index === auction.currPaiIdx && auction.duiEndTime === 0;
    const isPast = hasBegun && !isNow;
    const past = bid?.name ? Piece.sold : Piece.unsold;
    cell.selected = isNow;
    cell.m_c1.selectedIndex = isNow ? Piece.now : isPast ? past : Piece.ahead;
    cell.m_sname.text = isPast ? (bid?.name ?? '') : '';
    cell.m_ybTxt.text = isPast && bid?.name ? `${bid.value}` : '';
    (cell.m_item as ItemGrid).setData(pieceOf(auction.auctionAry[index]));
  }
}
