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
import { goHome } from '../../../../world/travel';
import type { CrossAuction } from '../CrossAuction';
import { CrossModel } from '../CrossModel';
import type { AuctionRow } from '../records';
import { AuctionAlert } from './AuctionAlert';
import { BiddingPage } from './BiddingPage';
import { lotItem } from './lotItem';
import { Phase, phaseOf } from './phases';

/** The pages of a row in the list of lots: the lot is sold later, players bid on it now, or it was sold or not. */
const LotPage = { ahead: 0, current: 1, sold: 2, unsold: 3 } as const;
/** The sub-command that tells the server that the player has opened a window. */
const WINDOW_OPENED = { type: 27, sub: 1 };
const SECOND_MS = 1000;
/** When the time for the auction is up, the player is taken home after this many seconds. */
const RETURN_SECONDS = 10;

/** The window in which players bid on the demon god's loot, one lot after the other. */
export class CrossAuctionView extends BaseView<UI_AuctionView> {
  private bidding!: BiddingPage;
  /** The server second at which the player is taken home; 0 while the auction goes on. */
  private leavesAt = 0;

  constructor() {
    super(UI_AuctionView);
    this.isEsc = false;
    CrossAuctionBinder.bindAll();
  }

  /** Returns false, because the window opens by itself on a map where players fight: they can go on beside it. */
  override get hasDarkBackground(): boolean {
    return false;
  }

  override InitUI(): void {
    const { m_saleList } = this.view;
    m_saleList.renderOwner = this;
    m_saleList.itemRenderer = this.showLot;
    this.bidding = new BiddingPage(this.view);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(CrossEvent.THE_OPEN_AUCTION, this.update);
    this.scope.on(CrossEvent.UPDATE_AUCTION_MESSAGE, this.update);
    M2666Server.ins().ask(WINDOW_OPENED.type, WINDOW_OPENED.sub, GConst.WINDOW_MODULE_CROSS_AUCTION);
    this.leavesAt = 0;
    this.view.m_endTxt.text = '';
    this.bidding.begin(this.scope);
    this.scope.loop(SECOND_MS, this.onSecond);
    this.update();
  }

  override onHide(): void {
    singleton(AuctionAlert).hide();
    notices.withdraw(this);
  }

  private get auction(): CrossAuction {
    return CrossModel.ins().auction;
  }

  private get currentLot(): AuctionRow | undefined {
    return this.auction.auctionAry[this.auction.currPaiIdx];
  }

  /** The phase of the auction that the window shows, one of `Phase`. */
  private get shownPhase(): number {
    return this.view.m_c1.selectedIndex;
  }

  /** Shows the present phase of the auction, and everything that belongs to it. */
  private update(): void {
    const { view, auction, currentLot } = this;
    const phase = phaseOf(auction);
    view.m_c1.selectedIndex = phase;
    view.m_saleList.numItems = auction.auctionAry.length;
    view.m_none.visible = auction.auctionAry.length === 0;
    if (currentLot && phase !== Phase.waiting) this.bidding.show(auction, currentLot);
    if (phase === Phase.pause) singleton(AuctionAlert).open(auction.auctionAry[auction.currPaiIdx + 1]);
    else singleton(AuctionAlert).hide();
    if (phase === Phase.over) auction.close();
    this.updateTime();
  }

  private onSecond(): void {
    if (phaseOf(this.auction) === this.shownPhase) this.updateTime();
    else this.update();
  }

  /** Shows how long the phase still lasts. Takes the player home if the auction's time is up before the last lot. */
  private updateTime(): void {
    const { view, auction, shownPhase } = this;
    const now = serverNow();
    const isTimeUp = !this.currentLot || auction.auctinEndTimes <= now;
    if (shownPhase === Phase.waiting) view.m_startTxt.text = `${Math.ceil(auction.acuStartTimes - now)}`;
    else if (shownPhase === Phase.pause) singleton(AuctionAlert).showSeconds(auction.duiEndTime - now);
    else if (shownPhase === Phase.bidding && isTimeUp) this.leaveSoon();
    else view.m_endTxt.text = daysAndClockText(auction.auctinEndTimes - now);
  }

  /** Shows how soon the player is taken home, and a button to leave at once. Called every second. */
  private leaveSoon(): void {
    this.leavesAt ||= serverNow() + RETURN_SECONDS;
    const secondsLeft = Math.ceil(this.leavesAt - serverNow());
    if (secondsLeft > 0) {
      const button = { label: '确定', run: () => this.leave() };
      notices.offer(Lang.get('Auction_4', secondsLeft), this, button);
    } else {
      this.leave();
    }
  }

  private leave(): void {
    if (!this.isShowing) return;
    notices.withdraw(this);
    goHome();
    this.hide();
  }

  private showLot(index: number, cell: UI_saleItem): void {
    const page = this.pageOfLot(index);
    const bid = this.auction.getLog(index);
    cell.selected = page === LotPage.current;
    cell.m_c1.selectedIndex = page;
    cell.m_sname.text = page === LotPage.sold && bid ? bid.name : '';
    cell.m_ybTxt.text = page === LotPage.sold && bid ? `${bid.value}` : '';
    cell.m_item.setData(lotItem(this.auction.auctionAry[index]));
  }

  private pageOfLot(index: number): number {
    const { auction, shownPhase } = this;
    const { currPaiIdx } = auction;
    if (shownPhase === Phase.waiting || index > currPaiIdx) return LotPage.ahead;
    const isInPause = auction.duiEndTime > 0;
    if (index === currPaiIdx && !isInPause) return LotPage.current;
    return auction.getLog(index)?.name ? LotPage.sold : LotPage.unsold;
  }
}
