import { ConfigData } from '../../../core/ConfigData';
import { Panel } from '../../../core/windows/Panel';
import { UI_MarketPnl } from '../../../gen/TradingBank';
import { ListingRows } from './ListingRows';
import { FilterKind, OptionFilter } from './OptionFilter';
import { lists, SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import type { TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import type { TradeTabNode } from './tabTree';

/** What other players sell, in the order in which they put it up. */
export class TradeMarketPanel extends Panel(UI_MarketPnl) {
  private groups!: SubTabs;
  private rows!: ListingRows;
  private turns!: OptionFilter;

  override onShown(root: TradeTabNode): void {
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, () => this.rows.renew(this.findRecords()));
    this.turns.reset();
    this.groups.open(root);
  }

  protected override onConstruct(): void {
    this.rows = new ListingRows(this.m_cellList);
    this.groups = new SubTabs(this.m_tabList, this.updateCellList);
    this.turns = new OptionFilter(this.m_comnoBoxRenic, FilterKind.turn, this.updateCellList);
  }

  private readonly updateCellList = (): void => this.rows.show(this.findRecords());

  private findRecords(): readonly TradeRecord[] {
    const { chosen: tab } = this.groups;
    const { fits } = this.turns;
    const { Market } = ConfigData.ins();
    const records = tab
      ? TradeModel.ins().putMarketRecords.filter(
          ({ entry }) => lists(tab, Market[entry]?.itemClassification) && fits(entry),
        )
      : [];
    this.m_nullTip.visible = tab !== undefined && records.length === 0;
    return records;
  }
}
