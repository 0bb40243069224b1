import { GConst } from '../../../core/GConst';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { MainTaskManager } from '../../task/MainTaskManager';

/** State of the main task that asks the player to kill his first branded boss. */
const BRANDED_HUNT = 321;

/** Whether the main task asks the player to kill his first branded boss, and he hasn't killed it yet. */
export function isBrandedHuntOn(): boolean {
  const model = TaskTraceModel.ins();
  const task = model.getTaskVoById(MainTaskManager.ins().taskId);
  return task?.taskState === BRANDED_HUNT && !model.submitTask.includes(BRANDED_HUNT);
}

/** Whether the player must still go to the map of his first branded boss. */
export const mustGoToBrandedBoss = (): boolean =>
  GConst.curSceneId !== GConst.PERSON_YAOSHUANG_BOSS && isBrandedHuntOn();
