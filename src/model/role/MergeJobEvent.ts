import { eventName } from '../../core/Observer';

export const MergeJobEvent = {
  MergeJobUpdate: eventName('MergeJobUpdate'),
  /** Whether the last task of merged jobs can be handed in. */
  MergeJobTaskLastUpdate: eventName<[canSubmit: 0 | 1]>('MergeJobTaskLastUpdate'),
};
