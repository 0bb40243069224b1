/*
 * Shows today's activities as a list, with the details of the selected one and a button to join
 * it. On opening it first draws the rows that DailyModel already holds; then followList empties
 * the model and asks the server again, and once entries stop arriving, GET_ACTIVITY_LIST leads
 * back to fill. Clicks, arrows and refills all change the selection through select, which keeps
 * the texts, arrows and button in step with `selected`. A loop repaints the states each minute.
 */
import { ConfigData } from '../../../core/ConfigData';
import { DailyEvent } from '../../../core/events/DailyEvent';
import { notices } from '../../../core/notices';
import { serverDate } from '../../../core/serverDate';
import { BaseView } from '../../../core/windows/BaseView';
import { DailyBinder, UI_Button20, UI_DailyView } from '../../../gen/Daily';
import { RoleModel } from '../../../model/role/RoleModel';
import { Packages } from '../../../toolkit';
import { joinActivity } from '../../../ui/joinRoutes';
import { type ActivityRow, ActivityState } from './ActivityListItem';
import { DailyItem } from './DailyItem';
import { DailyModel } from './DailyModel';
import { DailyService } from './DailyService';

/** Activities of these types are listed only on some weekdays (0 is Sunday), all others every day. */
const WEEKDAYS: Readonly<Record<number, readonly number[]>> = { 3: [0, 1, 3, 5], 4: [2, 4, 6] };
const MINUTE_MS = 60_000;
/** The labels of the button while the player can't join. */
const TITLES: Readonly<Record<number, string>> = {
  [ActivityState.soon]: '即将开始',
  [ActivityState.later]: '尚未开始',
  [ActivityState.over]: '已经结束',
};

/** The window with the server's list of today's activities. The player joins them here. */
export class DailyActivityView extends BaseView<UI_DailyView> {
  /**
   * A filtered copy, so the rows can still be drawn while askForList has emptied the model and the
   * new entries are on their way.
   */
  private listArr: readonly ActivityRow[] = [];
  private selected: ActivityRow | undefined;
  /** Id of the activity that the player has clicked since the window opened; 0 for none. */
  private clickedId = 0;

  constructor() {
    super(UI_DailyView);
    DailyBinder.bindAll();
    Packages.bind(UI_Button20.URL, DailyItem);
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { m_list, m_btn, m_btnLeft, m_btnRight } = this.view;
    m_list.itemRenderer = (i, cell) => cell.setData(this.listArr[i]);
    m_list.listen('clickItem', this, ({ index }) => this.selectByClick(index));
    m_btn.onClick(this, this.join);
    m_btnLeft.onClick(this, () => this.selectByClick(m_list.selectedIndex - 1));
    m_btnRight.onClick(this, () => this.selectByClick(m_list.selectedIndex + 1));
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(DailyEvent.GET_ACTIVITY_LIST, this.fill);
    scope.loop(MINUTE_MS, this.updateStates);
    this.clickedId = 0;
    this.fill();
    DailyService.ins().followList(scope);
  }

  /** Shows the list, and selects the activity that the player has clicked, or the first one. */
  private fill(): void {
    const { weekday } = serverDate();
    this.listArr = DailyModel.ins().dailyList.filter((row) => isListed(row, weekday));
    const { m_list, m_none } = this.view;
    m_list.numItems = this.listArr.length;
    m_none.visible = this.listArr.length === 0;
    // An id that isn't found gives −1, which becomes the first row. This calls select directly, so
    // the automatic choice isn't stored as a click and a later refill can move to a new first row.
    const clickedIndex = this.listArr.findIndex(({ id }) => id === this.clickedId);
    this.select(Math.max(clickedIndex, 0));
  }

  private selectByClick(index: number): void {
    this.select(index);
    // Read back from `selected` and not from the index: a refused index leaves the selection as it
    // was, and so its id stays.
    this.clickedId = this.selected?.id ?? 0;
  }

  private select(index: number): void {
    const { view } = this;
    // With three rows, −1 and 3 are refused and 0 to 2 pass. Index 0 also passes for an empty
    // list, because fill needs that call to blank the texts and hide the buttons.
    const isOutside = index < 0 || (index > 0 && index >= this.listArr.length);
    if (isOutside) return;
    // The list may be empty: then `row` is undefined.
    const row = this.listArr.at(index);
    this.selected = row;
    view.m_list.selectedIndex = index;
    view.m_list.scrollTo(index);
    view.m_btnLeft.visible = index > 0;
    view.m_btnRight.visible = index < this.listArr.length - 1;
    view.m_btn.visible = row !== undefined;
    view.m_actname.text = row?.item.name ?? '';
    view.m_des.text = row ? ConfigData.ins().DailyAct[row.id].des : '';
    this.updateButton();
  }

  private updateStates(): void {
    this.view.m_list.refresh();
    this.updateButton();
  }

  private updateButton(): void {
    if (!this.selected) return;
    const { m_btnstate, m_btn } = this.view;
    const { state } = this.selected.item;
    m_btnstate.selectedIndex = state;
    m_btn.title = TITLES[state] ?? '立即参加';
  }

  private join(): void {
    if (!this.selected) return;
    const { route, item } = this.selected;
    if (RoleModel.ins().info.level < item.needlevel) notices.tip('当前等级不足！');
    else if (item.state > ActivityState.soon) notices.tip('活动尚未开始！');
    else joinActivity(route, this);
  }
}

/**
 * A type without weekdays gives undefined and counts as held today, while type 3 on a Tuesday (2)
 * gives false and is dropped. Rows missing from DailyAct are dropped too, because select reads
 * `des` from that table without a check.
 */
function isListed({ id, type }: ActivityRow, weekday: number): boolean {
  const isHeldToday = WEEKDAYS[type]?.includes(weekday) ?? true;
  return isHeldToday && ConfigData.ins().DailyAct[id] !== undefined;
}
