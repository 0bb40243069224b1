import { GConst } from '../../core/GConst';
import { Lang } from '../../core/texts/Lang';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import type { TaskRow } from '../../model/task/taskRows';

/** What a task asks of the player before it can be done. */
export enum ConditionKind {
  Level = 1,
  Turn = 2,
  TaskState = 3,
  ServerDay = 4,
}

const CHECKS: Record<number, (value: number) => boolean> = {
  [ConditionKind.Level]: (value) => RoleModel.ins().info.level >= value,
  [ConditionKind.Turn]: (value) => RoleModel.ins().info.zslevel >= value,
  [ConditionKind.TaskState]: (value) => TaskTraceModel.ins().taskState === value,
  [ConditionKind.ServerDay]: (value) => GConst.MY_LOGIN_INFO.getServerDay() >= value,
};

/** A task that begins in the main city, wherever the player is. */
const CITY_STATES = [201, 260, 271, 322];

/** The task begins in the main city, and the player is elsewhere. */
export const isTransferTips = (state: number): boolean =>
  CITY_STATES.includes(state) && GConst.curSceneId !== GConst.SCENE_MAIN_CITY;

type Conditions = Pick<TaskRow, 'condition'>;

const firstUnmet = ({ condition }: Conditions) =>
  condition.find(([kind, value]) => !(CHECKS[kind]?.(value) ?? false));

export const isConditionCanDo = (row: Conditions): boolean => firstUnmet(row) === undefined;

/** Says what is missing; empty when nothing is. */
export function getConditionDesc(row: Conditions): string {
  const unmet = firstUnmet(row);
  return unmet ? Lang.get(`task_tips${unmet[0]}`, unmet[1]) : '';
}

export const getConditionType = ({ condition }: Conditions, kind: ConditionKind): boolean =>
  condition.some(([one]) => one === kind);
