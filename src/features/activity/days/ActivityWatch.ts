import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_DailyTipView } from '../../../gen/DailyTip';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { whenCalm } from '../../../ui/whenCalm';
import { ActState, DailyModel } from './DailyModel';
import { isAtActivity, type Reminder } from './DailyTipView';
import { hasCalendar } from './ExperAllWin';

const SECOND = 1000;

/** Sees by the server's clock when activities begin and end: announces them, and has the icons ask again. */
export class ActivityWatch {
  /** What ran when it last looked; what runs when the player comes isn't announced. */
  private running: readonly DailyActRow[] | undefined;

  start(): void {
    TimerManager.loop(SECOND, this, this.look);
  }

  private look(): void {
    const model = DailyModel.ins();
    const before = this.running;
    const now = model.todayAry.filter(({ id }) => model.checkActState(id) === ActState.Runs);
    this.running = now;
    if (!before || (now.length === before.length && now.every((row) => before.includes(row)))) return;
    registries.icons.ask();
    const begun = now.find((row) => !before.includes(row) && isOpen(row));
    if (begun) announce(begun);
    else this.withdraw();
  }

  /** What is over needn't be announced any more. */
  private withdraw(): void {
    const windows = WindowManager.ins();
    if (!windows.isShow(GConst.WINDOW_MODULE_DAILY_TIP)) return;
    const told = windows.getView(GConst.WINDOW_MODULE_DAILY_TIP)?.data as Reminder | undefined;
    if (!this.running?.some(({ id }) => id === told?.id)) windows.closeWindow(GConst.WINDOW_MODULE_DAILY_TIP);
  }
}

/** The player has grown enough for it, and takes part in no activity yet. */
function isOpen({ gongneng }: DailyActRow): boolean {
  return !isAtActivity() && hasCalendar(false) && (!gongneng || ViewOpenManager.ins.checkOpenByKey(gongneng));
}

function announce(row: DailyActRow): void {
  const reminder: Reminder = { id: row.id };
  whenCalm(row, UI_DailyTipView, () => {
    // Meanwhile it may be over, or the player has gone there by himself.
    if (DailyModel.ins().checkActState(row.id) === ActState.Runs && isOpen(row))
      WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_DAILY_TIP, reminder);
  });
}
