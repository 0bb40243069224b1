import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Popup } from '../../../core/windows/Popup';
import type { Component } from '../../../toolkit';
import { ClickGuard } from '../../../ui/ClickGuard';
import { canPay } from '../../../ui/costs';
import { ingots } from './goods';
import { TradeModel } from './TradeModel';
import type { TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradeService } from './TradeService';

/**
 * The base class of the pop-ups in which a player bids for a lot or buys it at once. `data` is the id of the auction.
 * The price follows the auction while the pop-up is open, and the pop-up closes when the auction ends.
 */
export abstract class ListingTip<View extends Component> extends Popup<View, number> {
  /** The price that the pop-up shows, in ingots. */
  private price = 0;
  private readonly clickGuard = new ClickGuard<'price'>();

  override onShown(): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.updateTip);
  }

  /** Shows the present state of the auction. Tells the player if the price has risen. */
  updateTip(): void {
    const record = this.findRecord();
    if (!record) {
      notices.tip('该物品已不在出售');
      this.hide();
      return;
    }
    const price = this.priceOf(record);
    if (price !== this.price) this.clickGuard.noteChange('price');
    if (price > this.price && record.bidder !== GConst.MYID) notices.tip(`有人抢先出价，现在需${price}元宝`);
    this.price = price;
    this.draw(record);
  }

  protected override fill(): void {
    const record = this.findRecord();
    this.price = record ? this.priceOf(record) : 0;
    this.clickGuard.clear();
    this.updateTip();
  }

  /** The price that the player would pay. */
  protected abstract priceOf(record: TradeRecord): number;

  protected abstract draw(record: TradeRecord): void;

  /** Bids or buys for the price that is shown. Ignores the click if the price has just changed. */
  protected pay(): void {
    if (!this.clickGuard.allows('price') || !canPay([ingots(this.price)])) return;
    TradeService.ins().buy(this.data, this.price);
    this.hide();
  }

  private findRecord(): TradeRecord | undefined {
    return TradeModel.ins().putTradeRecords.find(({ id }) => id === this.data);
  }
}
