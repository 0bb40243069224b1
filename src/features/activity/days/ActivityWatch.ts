import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import type { DailyActRow } from '../../../model/day/DailyActRow';
import { ActState, DailyModel } from './DailyModel';
import { isWelcome, remind, withdrawReminder } from './reminders';

const SECOND = 1000;

/** Sees by the server's clock when activities begin and end: announces them, and has the icons ask again. */
export class ActivityWatch {
  /** What ran when it last looked; what runs when the player comes isn't announced. */
  private running: readonly DailyActRow[] | undefined;

  start(): void {
    TimerManager.loop(SECOND, this, this.look);
  }

  private look(): void {
    withdrawReminder();
    const model = DailyModel.ins();
    const before = this.running;
    const now = model.todayAry.filter(({ id }) => model.checkActState(id) === ActState.Runs);
    this.running = now;
    if (!before || (now.length === before.length && now.every((row) => before.includes(row)))) return;
    registries.icons.refresh();
    for (const row of now) if (!before.includes(row) && isWelcome(row)) remind(row);
  }
}
