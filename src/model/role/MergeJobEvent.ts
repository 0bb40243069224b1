import { eventName } from '../../core/Observer';

export const MergeJobEvent = {
  MergeJobUpdate: eventName('MergeJobUpdate'),
  /** The tasks for a second job have begun. */
  MergeJobTaskUpdate: eventName('MergeJobTaskUpdate'),
  /** The player asks to be led on to a second job. */
  SHOW_MERGING: eventName('showMerging'),
  /** Whether the last task of merged jobs can be handed in. */
  MergeJobTaskLastUpdate: eventName<[canSubmit: 0 | 1]>('MergeJobTaskLastUpdate'),
};
