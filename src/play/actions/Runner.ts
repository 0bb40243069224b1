import type { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { Agenda } from './Agenda';

/** The part of `ActExecuter` that the planners, `Steps` and `FollowUp` all use. */
export interface Runner {
  readonly agenda: Agenda;
  /** The present goal; empty for none. */
  readonly goal: ExeActionInfo;
  /** Starts the next step of the way, or at its end, the goal itself. */
  doAction(): void;
  /** A step, attack or cast has ended: starts what follows. */
  onActionDone(): void;
  /** Forgets the goal and all steps. */
  clearQueueAndTarget(): void;
}
