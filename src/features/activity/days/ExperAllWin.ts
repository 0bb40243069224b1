import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import {
  ExperienceBinder,
  UI_ActivityView,
  UI_CalendarPanel,
  UI_ExpCopyPage,
  UI_ExperAllView,
} from '../../../gen/Experience';
import { Packages } from '../../../toolkit';
import { askedTab, byRule, Tabs } from '../../../ui/Tabs';
import { ExpCopyService } from '../../dungeon/experience/ExpCopyService';
import { ExperAllMode } from '../../dungeon/experience/ExperAllMode';
import { CalendarPanel } from './CalendarPanel';
import { DailyModel } from './DailyModel';
import { DayActivePanel } from './DayActivePanel';
import { ExpCopyPanel } from './ExpCopyPanel';

/** Index of the last tab. Opening data with a higher number show this tab. */
const LAST_TAB = 2;
const MINUTE_MS = 60_000;
/** Number of the calendar's tab in the opening rules. */
const CALENDAR = 3;

/** Whether the player may open the calendar yet. With `true` as the argument, he is told why not. */
export const hasCalendar = byRule(GConst.WINDOW_RICHANGHUOYUE, CALENDAR);

/** Whether the calendar has a red dot: an activity is running, and the player may open the calendar. */
export const hasActRed = (): boolean => DailyModel.ins().currAct !== undefined && hasCalendar(false);

/** The window of daily activities, with tabs for the tasks of the day, the experience dungeon and the calendar. */
export class ExperAllWin extends BaseView<UI_ExperAllView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_ExperAllView);
    ExperienceBinder.bindAll();
    Packages.bind(UI_ActivityView.URL, DayActivePanel);
    Packages.bind(UI_ExpCopyPage.URL, ExpCopyPanel);
    Packages.bind(UI_CalendarPanel.URL, CalendarPanel);
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { m_c1, m_day, m_exp, m_calen, m_tab1, m_tab2, m_tab3 } = this.view;
    const model = ExperAllMode.ins();
    this.tabs = new Tabs(m_c1, [
      { page: m_day, button: m_tab1, red: () => model.hasMustToDoRed() },
      { page: m_exp, button: m_tab2, red: () => model.energy > 0 },
      {
        page: m_calen,
        button: m_tab3,
        red: hasActRed,
        isOpen: hasCalendar,
        isHidden: true,
      },
    ]);
  }

  override onShown(): void {
    const { scope } = this;
    const refresh = () => this.tabs.refresh();
    for (const event of [ExpCopyEvent.GET_LIVELY_DATA, ExpCopyEvent.UPDATE_ROLE_ENERGY])
      scope.on(event, refresh);
    // In the dungeon, the player's energy runs down, and the red dot of its tab depends on it.
    if (GConst.curSceneId === GConst.SCENE_EXP) ExpCopyService.ins().reqEnergy();
    // The red dot of the calendar depends on the time.
    scope.loop(MINUTE_MS, refresh);
    this.tabs.open(scope, this.data, Math.min(askedTab(this.data) ?? 0, LAST_TAB));
  }

  override onReopened(): void {
    const tab = askedTab(this.data);
    if (tab !== null) this.tabs.reopen(this.data, Math.min(tab, LAST_TAB));
  }
}
