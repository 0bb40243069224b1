import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_DailyTipView } from '../../../gen/DailyTip';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { RoleModel } from '../../../model/role/RoleModel';
import { isActivityMap } from '../../../ui/joinRoutes';
import { whenCalm } from '../../../ui/whenCalm';
import { ActState, DailyModel } from './DailyModel';
import { hasCalendar } from './ExperAllWin';

// The pop-up that reminds the player of an activity when it begins.

const WINDOW = GConst.WINDOW_MODULE_DAILY_TIP;
/** The reminder closes by itself after this time. */
export const NOTICE_MS = 30_000;
/** Duration of the red bag activity. */
export const RED_SECONDS = 300;

/** The opening data of the reminder. */
export interface Reminder {
  /** Id of the activity. */
  id: number;
  /** 1 for the red bag activity, whose hours aren't in the table. */
  isRed?: number;
  /** When the red bag activity begins, in server seconds. */
  time?: number;
  /** The activity's route, if the server has sent it. */
  avater?: number | string;
  /** The activity's hours, if the server has sent them. */
  item?: { time: string };
  /** Whether the player has clicked 立即前往. Then the reminder doesn't open again after a fight. */
  isFollowed?: boolean;
}

/** Whether to remind the player of an activity: he may join it, and doesn't take part in one already. */
export function isWelcome({ gongneng, mapid }: DailyActRow): boolean {
  // The siege has an invitation of its own.
  if (mapid === GConst.SCENE_GC_W) return false;
  if (mapid === GConst.SCENE_GUILD_BOSS && !RoleModel.ins().info.guildid) return false;
  if (isActivityMap() || !hasCalendar(false)) return false;
  return !gongneng || ViewOpenManager.ins().checkOpenByKey(gongneng);
}

function isOver({ id, isRed, time = 0 }: Reminder): boolean {
  if (isRed === 1) return GConst.MY_LOGIN_INFO.serverTime >= time + RED_SECONDS;
  return DailyModel.ins().checkActState(id) !== ActState.Running;
}

/** Reminds the player of an activity as soon as that doesn't disturb him. */
export function remind(row: DailyActRow, reminder: Reminder = { id: row.id }): void {
  const show = () => {
    // While the reminder waited, the activity may have ended, or the player may have joined it by himself.
    if (reminder.isFollowed || isOver(reminder) || !isWelcome(row)) return null;
    WindowManager.ins().openWindowEx(WINDOW, reminder);
    return WindowManager.ins().getShown(WINDOW);
  };
  whenCalm({ owner: row, view: UI_DailyTipView, show });
}

/** Closes the reminder if its activity is over. */
export function withdrawReminder(): void {
  const window = WindowManager.ins().getShown(WINDOW);
  const reminder = window?.data as Reminder | undefined;
  if (reminder && isOver(reminder)) window?.hide();
}
