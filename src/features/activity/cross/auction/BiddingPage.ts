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
import type { ItemBigGrid } from '../../../../ui/cells/ItemBigGrid';
import type { CrossAuction } from '../CrossAuction';
import { CrossService } from '../CrossService';
import type { AuctionRow } from '../records';
import { biddingOf } from './bidding';
import { pieceOf } from './pieceOf';

const CLOCK_MS = 50;

/** The part of the window where the player bids for the piece under the hammer. */
export class BiddingPage {
  /** The piece for which the player's own bid stands in the field. */
  private typedFor = -1;
  private bidding = biddingOf(0, 0);
  /** Others bid while the player's pointer comes down. */
  private readonly clickGuard = new ClickGuard<'least' | 'typed'>();
  /** Left for bids on the piece. */
  private milliseconds = 0;

  constructor(private readonly view: UI_AuctionView) {
    view.m_auctionBtn1.onClick(this, this.bidLeast);
    view.m_auctionBtn2.onClick(this, this.bidTyped);
    view.m_inTxt.listen('input', this, this.showDifference);
  }

  /** Works until the scope ends. */
  begin(scope: Scope): void {
    this.typedFor = -1;
    scope.on(MyselfEvent.MONEY_CHANGE, () => this.colourLeast());
    scope.loop(CLOCK_MS, this.onTick);
  }

  /** Shows who leads and what can be bid. Once the hammer has fallen there is nothing to bid for. */
  show(auction: CrossAuction, piece: AuctionRow): void {
    const isOpen = auction.duiEndTime === 0;
    this.milliseconds = isOpen ? Math.max((auction.endPaiTime - serverNow()) * 1000, 0) : 0;
    this.showTime();
    this.showLeader(auction, piece);
    const isMine = auction.currPlayId !== 0 && auction.currPlayId === GConst.MYID;
    for (const button of [this.view.m_auctionBtn1, this.view.m_auctionBtn2])
      button.enabled = isOpen && !isMine;
    this.view.m_imggao.visible = isMine;
    if (isOpen) this.showChoice(auction, piece);
  }

  private showLeader({ currValue, currName }: CrossAuction, { basePrice }: AuctionRow): void {
    const { view } = this;
    this.bidding = biddingOf(basePrice, currValue);
    const isLed = currValue > 0;
    view.m_nameTxt.text = isLed ? currName : '';
    view.m_ttname.text = isLed ? '当前竞价：' : '起拍价格：';
    view.m_qipaiTxt.text = `${this.bidding.current}`;
  }

  private showChoice({ currPaiIdx }: CrossAuction, piece: AuctionRow): void {
    const { view } = this;
    const item = pieceOf(piece, 1);
    (view.m_actItem as ItemBigGrid).setData(item);
    view.m_itemName.text = item.name;
    view.m_priceTxt1.text = Lang.get('Auction_6', this.bidding.step);
    const least = `${this.bidding.least}`;
    if (view.m_valueTxt.text !== least) this.clickGuard.noteChange('least');
    view.m_valueTxt.text = least;
    this.colourLeast();
    // What the player is typing stays.
    const { m_inTxt: field } = view;
    const isTyping = field.focused && field.text !== '' && this.typedFor === currPaiIdx;
    this.typedFor = currPaiIdx;
    if (!isTyping && field.text !== least) {
      this.clickGuard.noteChange('typed');
      field.text = least;
    }
    this.showDifference();
  }

  private readonly onTick = (turns = 1): void => {
    if (this.milliseconds === 0) return;
    this.milliseconds = Math.max(this.milliseconds - CLOCK_MS * turns, 0);
    this.showTime();
  };

  private showTime(): void {
    this.view.m_timeTxt.text = hundredthsText(this.milliseconds);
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
    this.view.m_priceTxt2.text = Lang.get('Auction_7', colour, text);
  }

  private bidLeast(): void {
    if (this.clickGuard.allows('least')) this.bid(this.bidding.least);
  }

  private bidTyped(): void {
    if (!this.clickGuard.allows('typed')) return;
    const price = Number.parseInt(this.view.m_inTxt.text, 10);
    if (price >= this.bidding.least) this.bid(price);
    else notices.tip(Lang.get('Auction_2'));
  }

  private bid(price: number): void {
    if (price > RoleModel.ins().info.ingot) PlatHelper.ins().offerRecharge();
    else CrossService.ins().bid(price);
  }
}
