import { GConst } from '../../../core/GConst';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { MainTaskManager } from '../../task/MainTaskManager';

/** State of the main task that sends the player to a first branded boss. */
const BRANDED_HUNT = 321;

/** The player is to set off for that boss. */
export function isBrandedHunt(): boolean {
  const model = TaskTraceModel.ins;
  const task = model.getTaskVoById(MainTaskManager.ins().taskId);
  return (
    task?.taskState === BRANDED_HUNT &&
    !model.submitTask.includes(BRANDED_HUNT) &&
    GConst.curSceneId !== GConst.PERSON_YAOSHUANG_BOSS
  );
}
