import { GConst } from '../../core/GConst';
import { Lang } from '../../core/texts/Lang';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import type { TaskRow } from '../../model/task/taskRows';

/** The kinds of conditions that a task can have. The player can do the task only if all of them hold. */
export enum ConditionKind {
  /** The player must have a certain level. */
  Level = 1,
  /** The player must have a certain reincarnation level. */
  Turn = 2,
  /** The main task must have reached a certain state. */
  TaskState = 3,
  /** The server must have been open for some days. */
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

/** Whether the player must travel to the main city first, because the task begins there. */
export const isTransferTips = (state: number): boolean =>
  CITY_STATES.includes(state) && GConst.curSceneId !== GConst.SCENE_MAIN_CITY;

type Conditions = Pick<TaskRow, 'condition'>;

/** The conditions of a task. For a task without conditions, some tables have an empty text in place of a list. */
const conditionsOf = ({ condition }: Conditions) => condition || [];

const firstUnmet = (row: Conditions) =>
  conditionsOf(row).find(([kind, value]) => !(CHECKS[kind]?.(value) ?? false));

/** Whether all conditions of a task hold. */
export const isConditionCanDo = (row: Conditions): boolean => firstUnmet(row) === undefined;

/** A text about the first condition that doesn't hold; '' if all conditions hold. */
export function getConditionDesc(row: Conditions): string {
  const unmet = firstUnmet(row);
  return unmet ? Lang.get(`task_tips${unmet[0]}`, unmet[1]) : '';
}

/** Whether a task has a condition of this kind. */
export const getConditionType = (row: Conditions, kind: ConditionKind): boolean =>
  conditionsOf(row).some(([conditionKind]) => conditionKind === kind);
