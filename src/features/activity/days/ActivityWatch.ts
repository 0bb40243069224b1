import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { ActState, DailyModel } from './DailyModel';
import { isWelcome, remind, withdrawReminder } from './reminders';

const SECOND_MS = 1000;

/** Notices by the server's clock when activities begin and end. Reminds the player of those that begin. */
export class ActivityWatch {
  /**
   * The activities that were running at the last check; `undefined` before the first check. The player isn't reminded of
   * activities that are running already when he logs in.
   */
  private running: readonly DailyActRow[] | undefined;

  start(): void {
    TimerManager.loop(SECOND_MS, this, this.check);
  }

  private check(): void {
    withdrawReminder();
    const model = DailyModel.ins();
    const before = this.running;
    const now = model.todayAry.filter(({ id }) => model.checkActState(id) === ActState.Running);
    this.running = now;
    if (!before) return;
    const hasChanged = now.length !== before.length || now.some((row) => !before.includes(row));
    if (!hasChanged) return;
    registries.icons.refresh();
    for (const row of now) {
      if (!before.includes(row) && isWelcome(row)) remind(row);
    }
  }
}
