import { RoleModel } from '../role/RoleModel';
import { TaskTraceModel } from './TaskTraceModel';

/** Things whose first finding is explained, up to a level or while the task is about them. */
const SHOWN_ITEMS = [50_101, 50_105, 50_108];
const SHOWN_BELOW = 100;
const ITEM_TASK = 102;

/** Whether the current main task guides by that arrow. */
export function isCurTaskArrow(arrow: number): boolean {
  const model = TaskTraceModel.ins();
  return model.getTaskVoById(model.taskId)?.arrow[0] === arrow;
}

/** Somebody new is shown what this is. */
export function isPickCardItem(itemId: number): boolean {
  return (
    SHOWN_ITEMS.includes(itemId) && (RoleModel.ins().info.level < SHOWN_BELOW || isCurTaskArrow(ITEM_TASK))
  );
}
