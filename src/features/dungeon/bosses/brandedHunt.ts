import { GConst } from '../../../core/GConst';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { MainTaskManager } from '../../task/MainTaskManager';

/** State of the main task that sends the player to a first branded boss. */
const BRANDED_HUNT = 321;

/** That boss is still to be beaten. */
export function isBrandedHuntOn(): boolean {
  const model = TaskTraceModel.ins();
  const task = model.getTaskVoById(MainTaskManager.ins().taskId);
  return task?.taskState === BRANDED_HUNT && !model.submitTask.includes(BRANDED_HUNT);
}

/** The player is to set off for it. */
export const isBrandedHunt = (): boolean =>
  GConst.curSceneId !== GConst.PERSON_YAOSHUANG_BOSS && isBrandedHuntOn();
