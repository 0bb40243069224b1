import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { JobMergeService } from './JobMergeService';
import { JobMergeSuccView } from './JobMergeSuccView';
import { JobMergeTaskView } from './JobMergeTaskView';

let tasks: JobMergeTaskView | undefined;
let success: JobMergeSuccView | undefined;

/** Shows the tasks for a second job. */
export function showTaskAlert(job: number): void {
  tasks ??= new JobMergeTaskView();
  tasks.open(job);
}

export function showSuccAlert(): void {
  success ??= new JobMergeSuccView();
  success.open();
}

/** Opens the window for the player's next step: the choice of a second job, or its tasks if they have started. */
export function showMerging(): void {
  const { selectJob } = JobMergeService.ins();
  if (selectJob > 0) showTaskAlert(selectJob);
  else ViewOpenManager.ins().openWindow(GConst.WINDOW_JOB_MERGE);
}
