import { GConst } from '../../core/GConst';
import { Lang } from '../../core/texts/Lang';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import type { TaskRow } from '../../model/task/taskRows';

/** Kinds of conditions that must hold before the player can do a task. */
export enum ConditionKind {
  /** The player's level is high enough. */
  Level = 1,
  /** The player's reincarnation level is high enough. */
  Turn = 2,
  /** The main task is in a certain state. */
  TaskState = 3,
  /** The server has been open for enough days. */
  ServerDay = 4,
}

const CHECKS: Record<number, (value: number) => boolean> = {
  [ConditionKind.Level]: (value) => RoleModel.ins().info.level >= value,
  [ConditionKind.Turn]: (value) => RoleModel.ins().info.zslevel >= value,
  [ConditionKind.TaskState]: (value) => TaskTraceModel.ins().taskState === value,
  [ConditionKind.ServerDay]: (value) => GConst.MY_LOGIN_INFO.getServerDay() >= value,
};

/** States of the tasks that begin in the main city. */
const CITY_STATES = [201, 260, 271, 322];

/** Whether the player must first travel to the main city, because the task with this state begins there. */
export const isTransferTips = (state: number): boolean =>
  CITY_STATES.includes(state) && GConst.curSceneId !== GConst.SCENE_MAIN_CITY;

type Conditions = Pick<TaskRow, 'condition'>;

const firstUnmet = ({ condition }: Conditions) =>
  condition.find(([kind, value]) => !(CHECKS[kind]?.(value) ?? false));

/** Whether all conditions of a task hold. */
export const isConditionCanDo = (row: Conditions): boolean => firstUnmet(row) === undefined;

/** Returns a text that names the first condition that doesn't hold; an empty text when all hold. */
export function getConditionDesc(row: Conditions): string {
  const unmet = firstUnmet(row);
  return unmet ? Lang.get(`task_tips${unmet[0]}`, unmet[1]) : '';
}

/** Whether a task has a condition of this kind. */
export const getConditionType = ({ condition }: Conditions, kind: ConditionKind): boolean =>
  condition.some(([conditionKind]) => conditionKind === kind);
