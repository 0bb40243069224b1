import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { UI_AuctionBankPnl } from '../../../gen/TradingBank';
import { OtherSettingKey } from '../../../model/settings/OtherSettingKey';
import { SettingService } from '../../../model/settings/SettingService';
import { ListingRows } from './ListingRows';
import { FilterKind, OptionFilter } from './OptionFilter';
import { isListedIn, SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import { STradeType, type TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import type { TradeTabNode } from './tabTree';

/** For each option of the box `typeFilter`: the type of auctions that the list leaves out; 0 for none. */
const HIDDEN_TYPES = [0, STradeType.GUILD, STradeType.WORLD];

/** The tab with the auctions of the server. While it is open, new auctions count as seen. */
export class AuctionBankPanel extends Panel(UI_AuctionBankPnl) {
  private groups!: SubTabs;
  private rows!: ListingRows;
  /** Filters by the reincarnation level that an item needs. */
  private levelFilter!: OptionFilter;
  private typeFilter!: OptionFilter;

  override onShown(root: TradeTabNode): void {
    TradeModel.ins().isWatched = true;
    this.markAsSeen();
    Observer.ins().notify(TradeRecordEvent.UPDATE_TRADE_RECORD);
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onListingsChange);
    this.groups.open(root);
  }

  override onHide(): void {
    TradeModel.ins().isWatched = false;
  }

  protected override onConstruct(): void {
    this.rows = new ListingRows(this.m_cellList);
    this.groups = new SubTabs(this.m_tabList, this.updateCellList);
    this.levelFilter = new OptionFilter(this.m_comnoBoxRenic, FilterKind.level, this.updateCellList);
    this.typeFilter = new OptionFilter(this.m_comboBoxType, FilterKind.type, this.updateCellList);
  }

  private readonly updateCellList = (): void => {
    const records = this.findRecords();
    this.rows.show(records);
    this.updateNullTip(records);
  };

  private onListingsChange(): void {
    this.markAsSeen();
    const records = this.findRecords();
    this.rows.renew(records);
    this.updateNullTip(records);
  }

  /** Shows a text if the selected group has no auctions. */
  private updateNullTip(records: readonly TradeRecord[]): void {
    this.m_nullTip.visible = this.groups.selected !== undefined && records.length === 0;
  }

  /** Marks all auctions as seen. The filters are reset, so that the list really contains every new one. */
  private markAsSeen(): void {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    this.levelFilter.reset();
    this.typeFilter.reset();
    SettingService.ins().saveNumber(OtherSettingKey.KEY_10001, serverTime);
    TradeModel.ins().lastShowTradingTime = serverTime;
    TradeModel.ins().updateMsgIcon();
  }

  /** The auctions of the selected group that pass the filters, in the order of the list. */
  private findRecords(): TradeRecord[] {
    const group = this.groups.selected;
    return group ? this.recordsOf(group).sort(TradeModel.ins().sortTradeFun) : [];
  }

  private recordsOf(group: TradeTabNode): TradeRecord[] {
    const model = TradeModel.ins();
    const fitsLevel = this.levelFilter.createTest();
    const hiddenType = HIDDEN_TYPES[this.typeFilter.index];
    return model.auctions.filter(({ type, entry }) => {
      const tabs = model.getTradeCenterRegularById(entry)?.itemClassification;
      return type !== hiddenType && isListedIn(group, tabs) && fitsLevel(entry);
    });
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_AuctionBankPnl.URL]: AuctionBankPanel;
  }
}
