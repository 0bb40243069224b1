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

/** Asks for the player's money in an auction, whose number it gets; it closes when that is over. */
export abstract class ListingTip<View extends Component> extends Popup<View, number> {
  private price = 0;
  private readonly clickGuard = new ClickGuard<'price'>();

  override onShown(): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.updateTip);
  }

  /** Shows the auction as it is now. */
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

  /** What the player would pay. */
  protected abstract priceOf(record: TradeRecord): number;

  protected abstract draw(record: TradeRecord): void;

  /** Pays what is shown. */
  protected pay(): void {
    if (!this.clickGuard.allows('price') || !canPay([ingots(this.price)])) return;
    TradeService.ins().buy(this.data, this.price);
    this.hide();
  }

  private findRecord(): TradeRecord | undefined {
    return TradeModel.ins().putTradeRecords.find(({ id }) => id === this.data);
  }
}
