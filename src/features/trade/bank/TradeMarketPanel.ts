/*
 * Narrows the market records to those that match the selected group and the level filter, and
 * shows them as rows. A new selection or filter option starts the list again from the top, while
 * an update from the model renews it in place. Both paths run the same search, so they agree on
 * what is listed.
 */
import { ConfigData } from '../../../core/ConfigData';
import { Panel } from '../../../core/windows/Panel';
import { UI_MarketPnl } from '../../../gen/TradingBank';
import { ListingRows } from './ListingRows';
import { FilterKind, OptionFilter } from './OptionFilter';
import { isListedIn, SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import type { TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import type { TradeTabNode } from './tabTree';

/** The tab with the items that other players sell, oldest first. */
export class TradeMarketPanel extends Panel(UI_MarketPnl) {
  private groups!: SubTabs;
  private rows!: ListingRows;
  /** Filters by the reincarnation level that an item needs. */
  private levelFilter!: OptionFilter;

  override onShown(root: TradeTabNode): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onListingsChange);
    this.levelFilter.reset();
    // Comes after the reset because `open` calls `updateCellList` at once, and that reads the
    // filter.
    this.groups.open(root);
  }

  protected override onConstruct(): void {
    this.rows = new ListingRows(this.m_cellList);
    this.groups = new SubTabs(this.m_tabList, this.updateCellList);
    this.levelFilter = new OptionFilter(this.m_comnoBoxRenic, FilterKind.level, this.updateCellList);
  }

  /**
   * An arrow function, since it is handed over as a bare callback and still needs `this`.
   */
  private readonly updateCellList = (): void => {
    const records = this.findRecords();
    this.rows.show(records);
    this.updateNullTip(records);
  };

  private onListingsChange(): void {
    const records = this.findRecords();
    this.rows.renew(records);
    this.updateNullTip(records);
  }

  /** Shows a text if nothing in the selected group is for sale. */
  private updateNullTip(records: readonly TradeRecord[]): void {
    // A closed group leaves nothing selected, so the list is empty but the text stays hidden.
    this.m_nullTip.visible = this.groups.selected !== undefined && records.length === 0;
  }

  /** The sales of the selected group that pass the filter. */
  private findRecords(): readonly TradeRecord[] {
    const group = this.groups.selected;
    return group ? this.recordsOf(group) : [];
  }

  private recordsOf(group: TradeTabNode): TradeRecord[] {
    const { Market } = ConfigData.ins();
    const fitsLevel = this.levelFilter.createTest();
    // An item without a row in `Market` has no classification and appears only in the group that
    // contains everything. With limits 2 and 4, an item of level 3 passes and one of level 5
    // doesn't.
    return TradeModel.ins().putMarketRecords.filter(
      ({ entry }) => isListedIn(group, Market[entry]?.itemClassification) && fitsLevel(entry),
    );
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MarketPnl.URL]: TradeMarketPanel;
  }
}
