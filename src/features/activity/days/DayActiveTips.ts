/*
 * Fills a pop-up from the task that DayActivePanel hands to `open`, read here as `data`. Clock
 * times and points are formatted by the helpers of livelyTasks.
 */
import { ResUrl } from '../../../core/ResUrl';
import { Popup } from '../../../core/windows/Popup';
import { UI_DayActiveTips } from '../../../gen/Experience';
import { showRewards } from '../../../ui/rewards';
import type { ActivityHYRow } from '../../dungeon/experience/ExperAllMode';
import { clockText, pointsOf } from './livelyTasks';

/** The pop-up that describes a daily task: its hours, points and rewards. */
export class DayActiveTips extends Popup<UI_DayActiveTips, ActivityHYRow> {
  constructor() {
    super(UI_DayActiveTips);
  }

  protected override fill(): void {
    const { view, data } = this;
    const { id, name, level, open, describe, reward } = data;
    const hours = open.map(([start, end]) => `${clockText(start)}-${clockText(end)}`);
    view.m_nameTxt.text = name;
    view.m_icons.url = ResUrl.getUiImageUrl(id, 'dailyicon');
    view.m_levelTxt.text = level;
    view.m_duTxt.text = `${pointsOf(data)}/次`;
    // Joining no hours gives an empty string, which is falsy, so a task without hours gets the
    // text for the whole day. Several spans stand side by side.
    view.m_timeTxt.text = hours.join('&nbsp;&nbsp;') || '全天';
    view.m_msgTxt.text = describe;
    showRewards(view.m_list, reward);
  }
}
