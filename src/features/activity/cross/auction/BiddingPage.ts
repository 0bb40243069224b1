import { ColorConst } from '../../../../core/ColorConst';
import { MyselfEvent } from '../../../../core/events/MyselfEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import type { Scope } from '../../../../core/Scope';
import { serverNow } from '../../../../core/serverDate';
import { Lang } from '../../../../core/texts/Lang';
import { hundredthsText } from '../../../../core/texts/times';
import type { UI_AuctionView } from '../../../../gen/CrossAuction';
import { PlatHelper } from '../../../../model/platform/PlatHelper';
import { RoleModel } from '../../../../model/role/RoleModel';
import { ClickGuard } from '../../../../ui/ClickGuard';
import type { CrossAuction } from '../CrossAuction';
import { CrossService } from '../CrossService';
import type { AuctionRow } from '../records';
import { lotItem } from './lotItem';
import { pricesOf } from './prices';

/** Time between two updates of the clock. It is this short because the clock shows hundredths of a second. */
const CLOCK_MS = 50;

/**
 * The part of the auction's window in which the player bids on the current lot. One button bids the lowest possible
 * price, the other one the price that the player has typed.
 */
export class BiddingPage {
  /** Index of the lot for which the price in the field was typed; −1 for none. */
  private typedForLot = -1;
  private prices = pricesOf(0, 0);
  /** Ignores a click if another player's bid has changed the price just before it. */
  private readonly clickGuard = new ClickGuard<'lowest' | 'typed'>();
  /** Remaining time for bids on the lot, in milliseconds. */
  private timeLeft = 0;

  constructor(private readonly view: UI_AuctionView) {
    view.m_auctionBtn1.onClick(this, this.bidLowest);
    view.m_auctionBtn2.onClick(this, this.bidTyped);
    view.m_inTxt.listen('input', this, this.showDifference);
  }

  /** Starts the clock of the current lot. It runs until the scope ends. */
  begin(scope: Scope): void {
    this.typedForLot = -1;
    scope.on(MyselfEvent.MONEY_CHANGE, () => this.colourLowestBid());
    scope.loop(CLOCK_MS, this.updateClock);
  }

  /** Shows the highest bid and the next possible one. In the pause after a lot, players can't bid. */
  show(auction: CrossAuction, lot: AuctionRow): void {
    const isOpen = auction.duiEndTime === 0;
    this.timeLeft = isOpen ? Math.max((auction.endPaiTime - serverNow()) * 1000, 0) : 0;
    this.showTime();
    this.showHighestBid(auction, lot);
    const isOwnBid = auction.currPlayId !== 0 && auction.currPlayId === GConst.MYID;
    for (const button of [this.view.m_auctionBtn1, this.view.m_auctionBtn2])
      button.enabled = isOpen && !isOwnBid;
    this.view.m_imggao.visible = isOwnBid;
    if (isOpen) this.showNextBid(auction, lot);
  }

  private showHighestBid({ currValue, currName }: CrossAuction, { basePrice }: AuctionRow): void {
    const { view } = this;
    this.prices = pricesOf(basePrice, currValue);
    const hasBid = currValue > 0;
    view.m_nameTxt.text = hasBid ? currName : '';
    view.m_ttname.text = hasBid ? '当前竞价：' : '起拍价格：';
    view.m_qipaiTxt.text = `${this.prices.current}`;
  }

  private showNextBid({ currPaiIdx }: CrossAuction, lot: AuctionRow): void {
    const { view } = this;
    const item = lotItem(lot, 1);
    view.m_actItem.setData(item);
    view.m_itemName.text = item.name;
    view.m_priceTxt1.text = Lang.get('Auction_6', this.prices.step);
    const lowestBid = `${this.prices.lowestBid}`;
    if (view.m_valueTxt.text !== lowestBid) this.clickGuard.noteChange('lowest');
    view.m_valueTxt.text = lowestBid;
    this.colourLowestBid();
    this.updateField(currPaiIdx, lowestBid);
    this.showDifference();
  }

  /** Writes the lowest possible bid into the field, unless the player is typing a price for this lot. */
  private updateField(lotIndex: number, lowestBid: string): void {
    const field = this.view.m_inTxt;
    const isTyping = field.focused && field.text !== '' && this.typedForLot === lotIndex;
    this.typedForLot = lotIndex;
    if (isTyping || field.text === lowestBid) return;
    this.clickGuard.noteChange('typed');
    field.text = lowestBid;
  }

  private readonly updateClock = (turns = 1): void => {
    if (this.timeLeft === 0) return;
    this.timeLeft = Math.max(this.timeLeft - CLOCK_MS * turns, 0);
    this.showTime();
  };

  private showTime(): void {
    this.view.m_timeTxt.text = hundredthsText(this.timeLeft);
  }

  /** Shows the lowest bid in red if the player can't pay it. */
  private colourLowestBid(): void {
    const canPay = this.prices.lowestBid <= RoleModel.ins().info.ingot;
    this.view.m_valueTxt.color = canPay ? ColorConst.GREEN : ColorConst.RED;
  }

  /**
   * Shows how far the typed price is above the highest bid. If it is lower than that bid, shows how much is missing to
   * the lowest possible one.
   */
  private showDifference(): void {
    const typed = Number.parseInt(this.view.m_inTxt.text, 10);
    if (Number.isNaN(typed)) return;
    const { current, lowestBid } = this.prices;
    const text =
      typed < current
        ? Lang.get('Auction_7', 'ff0000', `-${lowestBid - typed}`)
        : Lang.get('Auction_7', '00ff00', `+${typed - current}`);
    this.view.m_priceTxt2.text = text;
  }

  private bidLowest(): void {
    if (this.clickGuard.allows('lowest')) this.bid(this.prices.lowestBid);
  }

  private bidTyped(): void {
    if (!this.clickGuard.allows('typed')) return;
    const price = Number.parseInt(this.view.m_inTxt.text, 10);
    if (price >= this.prices.lowestBid) this.bid(price);
    else notices.tip(Lang.get('Auction_2'));
  }

  private bid(price: number): void {
    if (price > RoleModel.ins().info.ingot) PlatHelper.ins().offerRecharge();
    else CrossService.ins().bid(price);
  }
}
