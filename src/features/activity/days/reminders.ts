import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_DailyTipView } from '../../../gen/DailyTip';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { isActivityMap } from '../../../ui/joinRoutes';
import { whenCalm } from '../../../ui/whenCalm';
import { ActState, DailyModel } from './DailyModel';
import { hasCalendar } from './ExperAllWin';

const WINDOW = GConst.WINDOW_MODULE_DAILY_TIP;
/** So long an activity is announced; then its icon is reminder enough. */
export const NOTICE_MS = 30_000;
/** Red bags fall so long. */
export const RED_SECONDS = 300;

/** What is announced. */
export interface Reminder {
  id: number;
  /** 1 for red bags, which fall for some minutes from `time` on. */
  isRed?: number;
  time?: number;
  /** How it is joined, and its hours, where the server has told them. */
  avater?: number | string;
  item?: { time: string };
}

/** The player has grown enough for it, and takes part in no activity yet. */
export function isWelcome({ gongneng }: DailyActRow): boolean {
  return (
    !isActivityMap() && hasCalendar(false) && (!gongneng || ViewOpenManager.ins().checkOpenByKey(gongneng))
  );
}

const isOver = ({ id, isRed, time = 0 }: Reminder): boolean =>
  isRed === 1
    ? GConst.MY_LOGIN_INFO.serverTime >= time + RED_SECONDS
    : DailyModel.ins().checkActState(id) !== ActState.Runs;

/** Announces something for which nobody has asked. */
export function remind(row: DailyActRow, reminder: Reminder = { id: row.id }): void {
  whenCalm({
    owner: row,
    view: UI_DailyTipView,
    show: () => {
      // Meanwhile it may be over, or the player has gone there by himself.
      if (isOver(reminder) || !isWelcome(row)) return null;
      WindowManager.ins().openWindowEx(WINDOW, reminder);
      return WindowManager.ins().getShown(WINDOW);
    },
  });
}

/** What is over needn't be announced any more. */
export function withdrawReminder(): void {
  const notice = WindowManager.ins().getShown(WINDOW);
  const told = notice?.data as Reminder | undefined;
  if (told && isOver(told)) notice?.hide();
}
