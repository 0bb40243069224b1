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
import type { ItemClick, TextField } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { ActState, DailyModel } from './DailyModel';
import { DailyService } from './DailyService';
import { joinAct } from './joinAct';
import { meets, requirementOf } from './requirements';

const SECOND = 1000;
const WEEKDAYS = ['日', '一', '二', '三', '四', '五', '六'];
/** Pages of a row. */
const Page = { waits: 0, runs: 1, over: 2, otherDay: 3 } as const;
const STATES = ['未开始', '进行中', '已结束', '今日不开启'];

const say = (key: string, ...values: unknown[]) => Lang.get(key, ...values);

/** What the week holds, by its table: what runs now, what comes, and the way there. */
export class CalendarPanel extends Panel(UI_CalendarPanel) {
  private cfgAry: readonly DailyActRow[] = [];
  private chosen: DailyActRow | undefined;

  protected override onConstruct(): void {
    const { m_actList, m_goBtn } = this;
    this.cfgAry = [];
    m_actList.itemRenderer = (i, cell) => this.showRow(this.cfgAry[i], cell as UI_CalendarNode);
    m_actList.listen<ItemClick>('clickItem', this, ({ index }) => this.choose(this.cfgAry[index]));
    m_goBtn.onClick(this, this.go);
  }

  /** The order stays while one looks; only the states go on. */
  override onShown(): void {
    const { m_actList } = this;
    // The list says how each activity is joined, and which ones the server has opened.
    DailyService.ins().followList(this.scope);
    this.cfgAry = DailyModel.ins().dailyCfgList;
    m_actList.numItems = this.cfgAry.length;
    m_actList.selectedIndex = 0;
    m_actList.scrollToTop();
    this.choose(this.cfgAry[0]);
    this.scope.loop(SECOND, () => {
      m_actList.refresh();
      this.showGo();
    });
  }

  /** Grey while it leads nowhere; a click says why. */
  private showGo(): void {
    this.m_goBtn.grayed = !this.chosen || this.refusalOf(this.chosen) !== '';
  }

  private showRow(row: DailyActRow, cell: UI_CalendarNode): void {
    const model = DailyModel.ins();
    const [hour, minute, endHour, endMinute] = row.time;
    const page = model.isToday(row) ? model.checkActState(row.id) : Page.otherDay;
    cell.m_c1.selectedIndex = page;
    cell.title = row.name;
    cell.m_timeTxt.text =
      hour === 0 && endHour === 24
        ? '全天'
        : `${twoDigits(hour)}:${twoDigits(minute)}&nbsp;-&nbsp;${twoDigits(endHour)}:${twoDigits(endMinute)}`;
    const left = model.endTime(row) - GConst.MY_LOGIN_INFO.serverTime;
    cell.m_stateTxt.text = STATES[page] + (page === Page.runs ? ` ${shortClockText(Math.max(left, 0))}` : '');
  }

  private choose(row: DailyActRow | undefined): void {
    this.chosen = row;
    this.showGo();
    if (!row) return;
    const { openToday } = GConst.MY_LOGIN_INFO;
    this.m_picture.m_icon.url = ResUrl.getUiImageUrl(row.pic, 'activity');
    this.m_nameTxt.text = row.name;
    this.m_msgTxt.text = row.des;
    const day = TurnModel.ins().numeral(row.Days);
    tell(this.m_dayTxt, `开服第${day}天`, openToday >= row.Days);
    const rule = this.ruleOf(row);
    const requirement = rule && requirementOf(rule);
    tell(this.m_lvTxt, requirement?.text ?? '', requirement !== undefined && meets(requirement));
    const weekdays = row.cycle.map((weekday) => WEEKDAYS[weekday]).join();
    const days = row.cycle.length === WEEKDAYS.length ? '每日开启' : say('activity_tips5', weekdays);
    tell(this.m_day2Txt, days, DailyModel.ins().isToday(row));
    showRewards(this.m_itemList, row.awards);
  }

  private ruleOf({ gongneng }: DailyActRow) {
    return ViewOpenManager.ins().getOpenDataByOnlyId(gongneng)?.info;
  }

  private go(): void {
    const { chosen } = this;
    if (!chosen) return;
    const refusal = this.refusalOf(chosen);
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    joinAct(chosen, WindowManager.ins().getShown(GConst.WINDOW_RICHANGHUOYUE));
  }

  private refusalOf(row: DailyActRow): string {
    const state = DailyModel.ins().checkActState(row.id);
    if (state === ActState.Waits) return say('activity_tips');
    if (state === ActState.Over) return say('activity_tips4');
    const rule = this.ruleOf(row);
    const requirement = rule && requirementOf(rule);
    if (!requirement || meets(requirement)) return '';
    const { turn, level } = requirement;
    if (turn && level) return say('activity_tips1', turn, level);
    return turn ? say('activity_tips2', turn) : say('activity_tips3', level);
  }
}

function tell(field: TextField, text: string, isMet: boolean): void {
  field.text = text;
  field.color = isMet ? ColorConst.UI_GREEN : ColorConst.UI_RED;
}
