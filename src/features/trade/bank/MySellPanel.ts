import { singleton } from '../../../core/BaseClass';
import { notices } from '../../../core/notices';
import { Panel } from '../../../core/windows/Panel';
import { UI_MySellPnl, type UI_SellSlot } from '../../../gen/TradingBank';
import { ItemEvent } from '../../../model/item/events';
import type { SItem } from '../../../model/item/SItem';
import { ListingRows } from './ListingRows';
import { TradeModel } from './TradeModel';
import { TradeRecordEvent } from './TradeRecordEvent';
import { TradingSellTip } from './TradingSellTip';

/** The list of items has at least this many cells; those without an item are empty. */
const MIN_SLOTS = 40;

/** The tab where the player sells items. It lists the items in his bag, and those that he has put up for sale. */
export class MySellPanel extends Panel(UI_MySellPnl) {
  /** The items in the bag that can be sold. */
  private items: readonly SItem[] = [];
  private sales!: ListingRows;

  override onShown(): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onListingsChange);
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, () => this.scope.inNextFrame(this.showItems));
    this.showItems();
    this.sales.show([...TradeModel.ins().myPutRecords]);
    this.updateNullTip();
  }

  protected override onConstruct(): void {
    this.sales = new ListingRows(this.m_sellList);
    this.m_itemList.itemRenderer = (i, cell) => this.showSlot(this.items[i], cell);
    this.m_itemList.listen('clickItem', this, ({ index }) => this.startSale(this.items[index]));
  }

  private onListingsChange(): void {
    this.sales.renew([...TradeModel.ins().myPutRecords]);
    this.updateNullTip();
  }

  /** Shows a text if the player doesn't sell anything. */
  private updateNullTip(): void {
    this.m_nullTip.visible = TradeModel.ins().myPutRecords.length === 0;
  }

  private showItems(): void {
    this.items = TradeModel.ins().getBagCanSellItems();
    this.m_itemList.clearSelection();
    this.m_itemList.numItems = Math.max(this.items.length, MIN_SLOTS);
  }

  private showSlot(item: SItem | undefined, cell: UI_SellSlot): void {
    const { m_c1, m_item } = cell;
    m_c1.selectedIndex = 0;
    m_item.isShowClickTips = false;
    m_item.setData(item);
  }

  /** Opens the pop-up that sells an item, unless the player already sells as much as he may. */
  private startSale(item: SItem | undefined): void {
    const { myPutRecords, maxSales } = TradeModel.ins();
    const isLimitReached = myPutRecords.length >= maxSales;
    if (item && !isLimitReached) {
      singleton(TradingSellTip).open(item);
      return;
    }
    this.m_itemList.clearSelection();
    if (item) notices.tip('上架数量已达上限');
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MySellPnl.URL]: MySellPanel;
  }
}
