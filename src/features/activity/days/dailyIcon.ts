import { ColorConst } from '../../../core/ColorConst';
import { GConst } from '../../../core/GConst';
import type { IconRule } from '../../../core/IconRegistry';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { daysAndClockText } from '../../../core/texts/times';
import { ExperAllMode } from '../../dungeon/experience/ExperAllMode';
import { DailyModel } from './DailyModel';
import { hasActRed, hasCalendar } from './ExperAllWin';

/** The icon shows an activity when it begins in at most this many seconds. */
const SHOWN_SECONDS_BEFORE = 600;
/** Opening data that make the window show its third tab, the calendar. */
const CALENDAR_TAB = { tab: 3 };

/** The icon of the window of daily activities. It shows the present or the next activity, with a countdown. */
export const dailyIcon: IconRule = {
  hasRed: () => ExperAllMode.ins().hasMustToDoRed() || ExperAllMode.ins().hasEnergyRed() || hasActRed(),
  time: () => (hasCalendar(false) ? countdownText() : ''),
  click: ({ mid }) => ViewOpenManager.ins().openWindow(mid, hasActRed() ? CALENDAR_TAB : null),
};

function countdownText(): string {
  const model = DailyModel.ins();
  const { serverTime } = GConst.MY_LOGIN_INFO;
  const { currAct } = model;
  if (currAct) return formatCountdown(currAct.name, model.endTime(currAct) - serverTime, ColorConst.UI_GREEN);
  const { soonAct } = model;
  if (!soonAct) return '';
  const secondsToStart = model.startTime(soonAct) - serverTime;
  if (secondsToStart > SHOWN_SECONDS_BEFORE) return '';
  return formatCountdown(soonAct.name, secondsToStart, ColorConst.UI_RED);
}

function formatCountdown(name: string, seconds: number, color: string): string {
  const time = daysAndClockText(Math.max(seconds, 0));
  return `<font color='${ColorConst.UI_GREEN}'>${name}</font><br><font color='${color}'>${time}</font>`;
}
