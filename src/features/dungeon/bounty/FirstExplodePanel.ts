import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { Observer } from '../../../core/Observer';
import { daysAndUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { type UI_FirstExplodeItem, UI_FirstExplodeView } from '../../../gen/OfferReward';
import { itemOf } from '../../../model/item/SItem';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { SceneObjEvent } from '../../../world/events';
import { ENDLESS, FirstExplodeModel } from './FirstExplodeModel';
import { FirstExplodeService } from './FirstExplodeService';

const PAGE = 10;

/** The list of equipment that pays, a page at a time. */
export class FirstExplodePanel extends Panel(UI_FirstExplodeView) {
  private readonly model = FirstExplodeModel.ins();
  /** Last place that was asked for. */
  private asked = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => this.showPiece(i + 1, cell as UI_FirstExplodeItem);
  }

  override onShown(): void {
    this.scope.on(FirstExplodeEvent.UPDATE_INFOS, this.fill);
    this.scope.on(FirstExplodeEvent.UPDATE_SELF, this.askAgain);
    this.scope.on(SceneObjEvent.ADD_ITEM, ({ item }) => {
      if (item?.type === ItemConst.BIG_TYPE_1) FirstExplodeService.ins().refresh();
    });
    this.scope.listen(this.m_list, 'scroll', this.onScroll);
    this.asked = Math.max(this.asked, this.model.known, Math.min(PAGE, this.model.cfgMax));
    this.fill();
    this.m_list.scrollToTop();
    this.askAgain();
  }

  private fill(): void {
    const { endTime, isOn, known } = this.model;
    this.m_list.numItems = known;
    this.m_actTime.text = '已结束';
    if (isOn) this.scope.countdown(endTime, this.showTime, this.end);
    else this.scope.stopCountdown(this.showTime);
  }

  private showTime(left: number): void {
    this.m_actTime.text = `活动时间：${daysAndUnitsText(left)}`;
  }

  /** The window takes this page away. */
  private end(): void {
    Observer.ins().notify(FirstExplodeEvent.UPDATE_INFOS);
  }

  private askAgain(): void {
    FirstExplodeService.ins().reqInfos(1, this.asked);
  }

  /** Asks for the next page before the player comes to the end of this one. */
  private onScroll(): void {
    const { m_list: list, model } = this;
    // The last page that was asked for isn't there yet.
    if (model.known < this.asked || this.asked >= model.cfgMax) return;
    const pitch = (list.getItem(list.numItems - 1)?.height ?? 0) + list.gap;
    if (list.numItems * pitch - list.scrolled - list.viewLength >= list.viewLength) return;
    const first = this.asked + 1;
    this.asked = Math.min(this.asked + PAGE, model.cfgMax);
    FirstExplodeService.ins().reqInfos(first, this.asked);
  }

  private showPiece(place: number, cell: UI_FirstExplodeItem): void {
    const info = this.model.dropInfos.get(place);
    const row = info && this.model.getCfgByEntryId(info.entryId);
    cell.visible = row !== undefined;
    if (!info || !row) return;
    cell.m_c1.selectedIndex = this.model.shownState(info);
    (cell.m_item as ItemGrid).setData(itemOf(row.equipId));
    cell.m_itemName.text = row.name;
    cell.m_itemName.color = ConfigData.ins().ItemCfg[row.equipId]?.field4 ?? '';
    cell.m_count.text = row.quota === ENDLESS ? '无限' : `${Math.max(row.quota - info.count, 0)}`;
    (cell.m_icon2 as ItemGrid).setData(itemOf(ItemConst.JIN_BI, row.goldReward));
    cell.m_btnGet.setClick(this, () => FirstExplodeService.ins().claim(row.equipId));
  }
}
