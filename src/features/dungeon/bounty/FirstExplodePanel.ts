import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { Observer } from '../../../core/Observer';
import { daysAndUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import type { SceneDropItem } from '../../../figures/records';
import { type UI_FirstExplodeItem, UI_FirstExplodeView } from '../../../gen/OfferReward';
import { itemOf } from '../../../model/item/SItem';
import { SceneObjEvent } from '../../../world/events';
import { ENDLESS, FirstExplodeModel } from './FirstExplodeModel';
import { FirstExplodeService } from './FirstExplodeService';

/** Number of pieces of equipment for which the list asks the server at a time. */
const PAGE = 10;

/** The list of equipment for whose first drop the player gets a reward. More rows are requested when he scrolls. */
export class FirstExplodePanel extends Panel(UI_FirstExplodeView) {
  private readonly model = FirstExplodeModel.ins();
  /** The last place in the list that was requested. */
  private asked = 0;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => this.showPiece(i + 1, cell);
  }

  override onShown(): void {
    this.scope.on(FirstExplodeEvent.UPDATE_INFOS, this.fill);
    this.scope.on(FirstExplodeEvent.UPDATE_SELF, this.askAgain);
    this.scope.on(SceneObjEvent.ADD_ITEM, this.onDrop);
    this.scope.listen(this.m_list, 'scroll', this.onScroll);
    this.asked = Math.max(this.asked, this.model.known, Math.min(PAGE, this.model.cfgMax));
    this.fill();
    this.m_list.scrollToTop();
    this.askAgain();
  }

  /** A piece of equipment has dropped for the player or for another one near him: the list may have changed. */
  private onDrop({ item }: SceneDropItem): void {
    if (item?.type === ItemConst.BIG_TYPE_1) FirstExplodeService.ins().refresh();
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

  /** The event is over. The window hides this page when it hears of the update. */
  private end(): void {
    Observer.ins().notify(FirstExplodeEvent.UPDATE_INFOS);
  }

  private askAgain(): void {
    FirstExplodeService.ins().reqInfos(1, this.asked);
  }

  /** Requests the next pieces when less than one screen of the list is left below the visible part. */
  private onScroll(): void {
    const { m_list: list, model } = this;
    const isWaiting = model.known < this.asked;
    if (isWaiting || this.asked >= model.cfgMax) return;
    const rowHeight = (list.getItem(list.numItems - 1)?.height ?? 0) + list.gap;
    const lengthBelow = list.numItems * rowHeight - list.scrolled - list.viewLength;
    if (lengthBelow >= list.viewLength) return;
    const first = this.asked + 1;
    this.asked = Math.min(this.asked + PAGE, model.cfgMax);
    FirstExplodeService.ins().reqInfos(first, this.asked);
  }

  /** `place` is the piece's place in the list, counted from 1. */
  private showPiece(place: number, cell: UI_FirstExplodeItem): void {
    const info = this.model.dropInfos.get(place);
    const row = info && this.model.getCfgByEntryId(info.entryId);
    cell.visible = row !== undefined;
    if (!info || !row) return;
    cell.m_c1.selectedIndex = this.model.shownState(info);
    cell.m_item.setData(itemOf(row.equipId));
    cell.m_itemName.text = row.name;
    cell.m_itemName.color = ConfigData.ins().ItemCfg[row.equipId]?.field4 ?? '';
    cell.m_count.text = row.quota === ENDLESS ? '无限' : `${Math.max(row.quota - info.count, 0)}`;
    cell.m_icon2.setData(itemOf(ItemConst.JIN_BI, row.goldReward));
    cell.m_btnGet.setClick(this, () => FirstExplodeService.ins().claim(row.equipId));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FirstExplodeView.URL]: FirstExplodePanel;
  }
}
