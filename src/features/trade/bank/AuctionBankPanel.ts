import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { UI_AuctionBankPnl } from '../../../gen/TradingBank';
import { RoleModel } from '../../../model/role/RoleModel';
import { OtherSettingKey } from '../../../model/settings/OtherSettingKey';
import { SettingService } from '../../../model/settings/SettingService';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { ListingRows } from './ListingRows';
import { FilterKind, OptionFilter } from './OptionFilter';
import { lists, SubTabs } from './SubTabs';
import { TradeModel } from './TradeModel';
import { STradeType, type TradeRecord } from './TradeRecord';
import { TradeRecordEvent } from './TradeRecordEvent';
import type { TradeTabNode } from './tabTree';

/** What each option of the kinds leaves out. */
const LEFT_OUT = [0, STradeType.GUILD, STradeType.WORLD];

/** Auctions of guilds are for their members, those of the siege for who holds the city. */
function isForPlayer({ type, guildId }: TradeRecord): boolean {
  if (type === STradeType.GUILD) return SiegeWarModel.ins().checkEnterGuildIsUs();
  return guildId === 0 || guildId === RoleModel.ins().info.guildid;
}

/** What the server auctions. Whoever sees it has seen what is new. */
export class AuctionBankPanel extends Panel(UI_AuctionBankPnl) {
  /** The window has just been opened. */
  isFresh = true;
  private groups!: SubTabs;
  private rows!: ListingRows;
  private turns!: OptionFilter;
  private types!: OptionFilter;

  override onShown(root?: unknown): void {
    this.look();
    Observer.ins().notify(TradeRecordEvent.UPDATE_TRADE_RECORD);
    this.scope.on(TradeRecordEvent.UPDATE_TRADE_RECORD, this.onNews);
    this.groups.open(root as TradeTabNode | undefined, this.isFresh);
    if (!this.isFresh) this.updateCellList();
    this.isFresh = false;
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
    SettingService.ins().save1217(OtherSettingKey.KEY_10001, serverTime);
    TradeModel.ins.lastShowTradingTime = serverTime;
    TradeModel.ins.updateMsgIcon();
  }

  private findRecords(): TradeRecord[] {
    const { chosen: tab } = this.groups;
    const { putTradeRecords, sortTradeFun } = TradeModel.ins;
    const { fits } = this.turns;
    const leftOut = LEFT_OUT[this.types.index];
    const classesOf = (entry: number) => TradeModel.ins.getTradeCenterRegularById(entry)?.itemClassification;
    const records = tab
      ? putTradeRecords.filter(
          (one) =>
            one.type !== leftOut && isForPlayer(one) && lists(tab, classesOf(one.entry)) && fits(one.entry),
        )
      : [];
    this.m_nullTip.visible = tab !== undefined && records.length === 0;
    return records.sort(sortTradeFun);
  }
}
