import { ColorConst } from '../../../core/ColorConst';
import { GConst } from '../../../core/GConst';
import type { IconRule } from '../../../core/IconRegistry';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { daysAndClockText } from '../../../core/texts/times';
import { ExperAllMode } from '../../dungeon/experience/ExperAllMode';
import { DailyModel } from './DailyModel';
import { hasActRed, hasCalendar } from './ExperAllWin';

/** From so many seconds before its start on an activity is announced. */
const ANNOUNCED = 600;
const CALENDAR = { tab: 3 };

const line = (name: string, seconds: number, color: string) =>
  `<font color='${ColorConst.UI_GREEN}'>${name}</font><br>` +
  `<font color='${color}'>${daysAndClockText(Math.max(seconds, 0))}</font>`;

/** The icon of the daily window tells what runs, or is about to begin, and for how long. */
export const dailyIcon: IconRule = {
  hasRed: () => ExperAllMode.ins().hasMustToDoRed() || ExperAllMode.ins().hasEnergyRed() || hasActRed(),

  time() {
    if (!hasCalendar(false)) return '';
    const model = DailyModel.ins();
    const { serverTime } = GConst.MY_LOGIN_INFO;
    const { currAct } = model;
    if (currAct) return line(currAct.name, model.endTime(currAct) - serverTime, ColorConst.UI_GREEN);
    const { soonAct } = model;
    const wait = soonAct ? model.startTime(soonAct) - serverTime : Number.POSITIVE_INFINITY;
    return soonAct && wait <= ANNOUNCED ? line(soonAct.name, wait, ColorConst.UI_RED) : '';
  },

  click: ({ mid }) => ViewOpenManager.ins().openWindow(mid, hasActRed() ? CALENDAR : null),
};
