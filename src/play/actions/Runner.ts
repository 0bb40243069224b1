import type { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { Agenda } from './Agenda';

/** Runs the agenda, as those know it who plan and take the single steps. */
export interface Runner {
  readonly agenda: Agenda;
  /** What the player is after now. */
  readonly goal: ExeActionInfo;
  /** Takes the next of the queue. */
  doAction(): void;
  /** The step, strike or cast that was under way is over. */
  onActionDone(): void;
  clearQueueAndTarget(): void;
}
