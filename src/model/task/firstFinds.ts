import { RoleModel } from '../role/RoleModel';
import { TaskTraceModel } from './TaskTraceModel';

/** Items that are explained each time the player finds one. */
const SHOWN_ITEMS = [50_101, 50_105, 50_108];
/** Players below this level get an explanation of `SHOWN_ITEMS`. */
const SHOWN_BELOW = 100;
/** Players of any level get the explanation while their main task shows this guide. */
const ITEM_GUIDE = 102;

/** Whether the present main task shows a certain guide. `arrow` is the guide's id. */
export function isCurTaskArrow(arrow: number): boolean {
  const model = TaskTraceModel.ins();
  return model.getTaskVoById(model.taskId)?.arrow[0] === arrow;
}

/** Whether an item must be explained to the player when he finds it. */
export function isPickCardItem(itemId: number): boolean {
  if (!SHOWN_ITEMS.includes(itemId)) return false;
  return RoleModel.ins().info.level < SHOWN_BELOW || isCurTaskArrow(ITEM_GUIDE);
}
