import { eventName } from '../../core/Observer';

export const MergeJobEvent = {
  /** The player has a second job now, merged with his first one. */
  MergeJobUpdate: eventName('MergeJobUpdate'),
  /** The player has begun the tasks for a second job. */
  MergeJobTaskUpdate: eventName('MergeJobTaskUpdate'),
  /** The player wants to see what he must do for a second job. */
  SHOW_MERGING: eventName('showMerging'),
  /** Tells whether the player can finish the last task for a second job (1) or not (0). */
  MergeJobTaskLastUpdate: eventName<[canSubmit: 0 | 1]>('MergeJobTaskLastUpdate'),
};
