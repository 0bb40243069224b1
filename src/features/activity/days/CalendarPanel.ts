import { ColorConst } from '../../../core/ColorConst';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { shortClockText, twoDigits } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type UI_CalendarNode, UI_CalendarPanel } from '../../../gen/Experience';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { TurnModel } from '../../../model/role/TurnModel';
import type { TextField } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { ActState, DailyModel } from './DailyModel';
import { DailyService } from './DailyService';
import { joinAct } from './joinAct';
import { meets, requirementOf } from './requirements';

const SECOND_MS = 1000;
const WEEKDAYS = ['日', '一', '二', '三', '四', '五', '六'];
/** The pages of a row. The first three are the values of `ActState`. */
const RowPage = { notStarted: 0, running: 1, over: 2, otherDay: 3 } as const;
/** The texts of the pages. */
const STATE_TEXTS = ['未开始', '进行中', '已结束', '今日不开启'];

/** The tab with the calendar: all activities of the week, with their hours, conditions and rewards. */
export class CalendarPanel extends Panel(UI_CalendarPanel) {
  private cfgAry: readonly DailyActRow[] = [];
  private selected: DailyActRow | undefined;

  protected override onConstruct(): void {
    const { m_actList, m_goBtn } = this;
    this.cfgAry = [];
    m_actList.itemRenderer = (i, cell) => showRow(this.cfgAry[i], cell);
    m_actList.listen('clickItem', this, ({ index }) => this.select(this.cfgAry[index]));
    m_goBtn.onClick(this, this.join);
  }

  override onShown(): void {
    const { m_actList } = this;
    // The server's list names the routes of the activities, and says which ones are open.
    DailyService.ins().followList(this.scope);
    // The order doesn't change while the panel is open, so that no row moves away under the pointer.
    this.cfgAry = DailyModel.ins().dailyCfgList;
    m_actList.numItems = this.cfgAry.length;
    m_actList.selectedIndex = 0;
    m_actList.scrollToTop();
    this.select(this.cfgAry[0]);
    this.scope.loop(SECOND_MS, this.updateStates);
  }

  private updateStates(): void {
    this.m_actList.refresh();
    this.updateButton();
    if (this.selected) this.showConditions(this.selected);
  }

  /** Greys the button if the player can't join the selected activity. A click then tells him the reason. */
  private updateButton(): void {
    this.m_goBtn.grayed = !this.selected || findRefusal(this.selected) !== '';
  }

  private select(row: DailyActRow | undefined): void {
    this.selected = row;
    this.updateButton();
    if (!row) return;
    this.m_picture.m_icon.url = ResUrl.getUiImageUrl(row.pic, 'activity');
    this.m_nameTxt.text = row.name;
    this.m_msgTxt.text = row.des;
    showRewards(this.m_itemList, row.awards);
    this.showConditions(row);
  }

  /** Shows from which server day, from which level and on which weekdays the player can join an activity. */
  private showConditions(row: DailyActRow): void {
    const firstDay = TurnModel.ins().numeral(row.Days);
    showCondition(this.m_dayTxt, `开服第${firstDay}天`, GConst.MY_LOGIN_INFO.openToday >= row.Days);
    const requirement = findRequirement(row);
    const isMet = requirement !== undefined && meets(requirement);
    showCondition(this.m_lvTxt, requirement?.text ?? '', isMet);
    showCondition(this.m_day2Txt, weekdaysText(row), DailyModel.ins().isToday(row));
  }

  private join(): void {
    const { selected } = this;
    if (!selected) return;
    const refusal = findRefusal(selected);
    if (refusal) notices.tip(refusal);
    else joinAct(selected, WindowManager.ins().getShown(GConst.WINDOW_RICHANGHUOYUE));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_CalendarPanel.URL]: CalendarPanel;
  }
}

function showRow(row: DailyActRow, cell: UI_CalendarNode): void {
  const model = DailyModel.ins();
  const page = model.isToday(row) ? model.checkActState(row.id) : RowPage.otherDay;
  const secondsLeft = Math.max(model.endTime(row) - GConst.MY_LOGIN_INFO.serverTime, 0);
  const timeLeft = page === RowPage.running ? ` ${shortClockText(secondsLeft)}` : '';
  cell.m_c1.selectedIndex = page;
  cell.title = row.name;
  cell.m_timeTxt.text = hoursText(row);
  cell.m_stateTxt.text = STATE_TEXTS[page] + timeLeft;
}

function hoursText({ time: [hour, minute, endHour, endMinute] }: DailyActRow): string {
  const isAllDay = hour === 0 && endHour === 24;
  if (isAllDay) return '全天';
  const start = `${twoDigits(hour)}:${twoDigits(minute)}`;
  const end = `${twoDigits(endHour)}:${twoDigits(endMinute)}`;
  return `${start}&nbsp;-&nbsp;${end}`;
}

function weekdaysText({ cycle }: DailyActRow): string {
  if (cycle.length === WEEKDAYS.length) return '每日开启';
  return Lang.get('activity_tips5', cycle.map((weekday) => WEEKDAYS[weekday]).join());
}

/** Writes a condition. Its colour tells whether the player meets it. */
function showCondition(field: TextField, text: string, isMet: boolean): void {
  field.text = text;
  field.color = isMet ? ColorConst.UI_GREEN : ColorConst.UI_RED;
}

/** The level that the player needs to join an activity; `undefined` for none. */
function findRequirement({ gongneng }: DailyActRow) {
  const rule = ViewOpenManager.ins().getOpenDataByOnlyId(gongneng)?.info;
  return rule && requirementOf(rule);
}

/** The reason why the player can't join an activity now, as a text for him; '' if he can. */
function findRefusal(row: DailyActRow): string {
  const state = DailyModel.ins().checkActState(row.id);
  if (state === ActState.NotStarted) return Lang.get('activity_tips');
  if (state === ActState.Over) return Lang.get('activity_tips4');
  const requirement = findRequirement(row);
  if (!requirement || meets(requirement)) return '';
  const { turn, level } = requirement;
  if (turn && level) return Lang.get('activity_tips1', turn, level);
  return turn ? Lang.get('activity_tips2', turn) : Lang.get('activity_tips3', level);
}
