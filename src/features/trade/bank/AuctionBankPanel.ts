import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { UI_AuctionBankPnl } from '../../../gen/TradingBank';
import { OtherSettingKey } from '../../../model/settings/OtherSettingKey';
import { SettingService } from '../../../model/settings/SettingService';
import { ListingRows } from './ListingRows';
import { FilterKind, OptionFilter } from './OptionFilter';
import { lists, SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import { STradeType, type TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import type { TradeTabNode } from './tabTree';

/** What each option of the kinds leaves out. */
const LEFT_OUT = [0, STradeType.GUILD, STradeType.WORLD];

/** What the server auctions. Whoever sees it has seen what is new. */
export class AuctionBankPanel extends Panel(UI_AuctionBankPnl) {
  private groups!: SubTabs;
  private rows!: ListingRows;
  private turns!: OptionFilter;
  private types!: OptionFilter;

  override onShown(root: TradeTabNode): void {
    TradeModel.ins().isWatched = true;
    this.look();
    Observer.ins().notify(TradeRecordEvent.UPDATE_TRADE_RECORD);
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onNews);
    this.groups.open(root);
  }

  override onHide(): void {
    TradeModel.ins().isWatched = false;
  }

  protected override onConstruct(): void {
    this.rows = new ListingRows(this.m_cellList);
    this.groups = new SubTabs(this.m_tabList, this.updateCellList);
    this.turns = new OptionFilter(this.m_comnoBoxRenic, FilterKind.turn, this.updateCellList);
    this.types = new OptionFilter(this.m_comboBoxType, FilterKind.type, this.updateCellList);
  }

  private readonly updateCellList = (): void => this.rows.show(this.findRecords());

  /** News put the boxes back, so that nothing new stays unseen. */
  private onNews(): void {
    this.look();
    this.rows.renew(this.findRecords());
  }

  private look(): void {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    this.turns.reset();
    this.types.reset();
    SettingService.ins().saveNumber(OtherSettingKey.KEY_10001, serverTime);
    TradeModel.ins().lastShowTradingTime = serverTime;
    TradeModel.ins().updateMsgIcon();
  }

  private findRecords(): TradeRecord[] {
    const { chosen: tab } = this.groups;
    const { auctions, sortTradeFun } = TradeModel.ins();
    const { fits } = this.turns;
    const leftOut = LEFT_OUT[this.types.index];
    const classesOf = (entry: number) =>
      TradeModel.ins().getTradeCenterRegularById(entry)?.itemClassification;
    const records = tab
      ? auctions.filter(({ type, entry }) => type !== leftOut && lists(tab, classesOf(entry)) && fits(entry))
      : [];
    this.m_nullTip.visible = tab !== undefined && records.length === 0;
    return records.sort(sortTradeFun);
  }
}
