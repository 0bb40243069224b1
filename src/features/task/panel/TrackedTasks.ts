import { TaskEvent, type TaskTrace } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BossRewardModel, GroupState } from '../../../model/boss/BossRewardModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { type ConditionKind, getConditionType, isConditionCanDo } from '../conditions';
import { EdictTaskData } from '../edict/EdictTaskData';
import { EdictTaskModel } from '../edict/EdictTaskModel';
import { MainTaskManager } from '../MainTaskManager';

export type Tracked = TaskTrace | EdictTaskData;

// A task's state (`task_state`) isn't its progress. It says which task of its type it is, like an id.

/**
 * State of the main task in which the player kills monsters. Afterwards, a guide shows him the way back to the city.
 */
const HUNT_STATE = 210;

const isTrace = (task: Tracked): task is TaskTrace => !(task instanceof EdictTaskData);

const rowOf = ({ task_type, task_state }: TaskTrace): TaskRow | undefined =>
  TaskTraceModel.ins().getTaskVo(task_type, task_state);

/** Whether the player has killed enough monsters for the task with the state `HUNT_STATE`. */
const isHuntOver = (record: TaskTrace): boolean =>
  record.task_state === HUNT_STATE && rowOf(record)?.taskNum === record.task_param;

/** The tasks that are listed in the main window. Also stores in the models which main task the player has. */
export class TrackedTasks {
  /** The listed tasks, in the order of the list. */
  listData: Tracked[] = [];
  /** All tasks that the server has sent, including those that aren't listed. */
  taskAry: readonly TaskTrace[] = [];
  /** The new tasks, by their states. Their rows play an animation. */
  taskEffArr: number[] = [];
  havemaintask = false;
  /** Index of the reincarnation task in `listData`; -1 if there is none. */
  _zhuanShengIdx = -1;

  /**
   * Replaces all tasks by those that the server has sent. The order of the steps matters:
   * 1. Remember the old tasks, because the next steps overwrite them.
   * 2. Build the new list, and store the player's tasks in the models.
   * 3. Add the row for the edicts, which has its place before or after all others.
   * 4. If no main task is left, store that. Otherwise send `TASK_UPDATE` if the main task is another one than before.
   */
  take(records: readonly TaskTrace[]): void {
    const oldStates = this.listData.filter(isTrace).map(({ task_state }) => task_state);
    const oldMainTask = TaskTraceModel.ins().taskId;
    const wasHuntOver = this.taskAry.some(isHuntOver);

    this.taskAry = records;
    this.listData = [];
    this.havemaintask = false;
    this._zhuanShengIdx = -1;
    for (const record of records) {
      this.publish(record);
      if (!this.isListed(record)) continue;
      const { task_state, task_type } = record;
      if (task_type === TaskTraceModel.ins().ReincarnaType) this._zhuanShengIdx = this.listData.length;
      // The hunt is over now, but wasn't in the old tasks: start the guide back to the city.
      if (!wasHuntOver && isHuntOver(record))
        MainTaskManager.ins().taskGuideId = rowOf(record)?.taskId ?? null;
      const isNew = !oldStates.includes(task_state) && !this.taskEffArr.includes(task_state);
      if (isNew) this.taskEffArr.push(task_state);
      this.listData.push(record);
    }

    this.placeEdict();

    // `publish` has set `havemaintask` if the server has sent a main task.
    if (!this.havemaintask) publishEndOfMainTasks();
    else if (oldMainTask !== TaskTraceModel.ins().taskId) Observer.ins().notify(TaskEvent.TASK_UPDATE);
  }

  /** Updates the row for the edicts (daily tasks to kill a boss), and moves it to its new place. */
  updateEdict(): void {
    const index = this.listData.findIndex((task) => !isTrace(task));
    if (index >= 0) this.listData.splice(index, 1);
    this.placeEdict();
  }

  /** Adds a bounty to the list if the player now meets its conditions. */
  addPossibleBounty(): void {
    const bounty = this.taskAry.find((record) => {
      const row = rowOf(record);
      if (!row || !TaskTraceModel.ins().isAwardTask(row)) return false;
      return !this.listData.includes(record) && isConditionCanDo(row);
    });
    if (bounty) this.listData.push(bounty);
  }

  /** Whether the main task has a condition of this kind. */
  hasMainCondition(kind: ConditionKind): boolean {
    const row = TaskTraceModel.ins().getTaskVoById(TaskTraceModel.ins().taskId);
    return row !== undefined && getConditionType(row, kind);
  }

  /**
   * Finds a bounty whose reward the player has claimed, and which can therefore be handed in. Returns its state,
   * which identifies it; undefined for none.
   */
  findClaimedBounty(): number | undefined {
    const model = TaskTraceModel.ins();
    const bounty = this.listData.filter(isTrace).find((record) => {
      const row = rowOf(record);
      if (!row || !model.isAwardTask(row) || !model.submitTask.includes(record.task_state)) return false;
      return BossRewardModel.ins().getAwardBossRewardState(row.subAttribute2) === GroupState.taken;
    });
    return bounty?.task_state;
  }

  /** Removes the task with this state from the new tasks. Returns false if it wasn't new. */
  takeNew(state: number): boolean {
    const index = this.taskEffArr.indexOf(state);
    if (index >= 0) this.taskEffArr.splice(index, 1);
    return index >= 0;
  }

  /** Stores in the models which main task, side task or job task the player has. */
  private publish(record: TaskTrace): void {
    const model = TaskTraceModel.ins();
    const row = rowOf(record);
    if (!row || record.task_type === model.ReincarnaType) return;
    if (model.isMainTask(row)) {
      this.havemaintask = true;
      // Keep this order. The listeners to the first change still need the last task from the model.
      MainTaskManager.ins().taskId = row.taskId;
      model.taskId = row.taskId;
      return;
    }
    // A bounty may have the type of a side task, but must not be stored as one.
    if (model.isAwardTask(row)) return;
    if (model.isBranchTask(row)) model.zhiXianTaskId = endsSideTasks(row) ? 0 : row.taskId;
    else if (model.isJobTask(row)) model.jobTaskId = row.taskId;
  }

  /** Whether the task is listed in the main window. */
  private isListed(record: TaskTrace): boolean {
    const model = TaskTraceModel.ins();
    if (record.task_type === model.ReincarnaType) return true;
    const row = rowOf(record);
    if (!row) return false;
    if (model.isMainTask(row)) return true;
    if (model.isAwardTask(row)) return isConditionCanDo(row);
    return !model.isBranchTask(row) || !endsSideTasks(row);
  }

  /**
   * Adds the row for the edicts (daily tasks to kill a boss). It comes first if there is a reward to claim, otherwise
   * last.
   */
  private placeEdict(): void {
    const task = EdictTaskModel.ins().getTaskClass();
    if (task && ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_EDICT_TASK)) {
      if (EdictTaskModel.ins().isReady(task)) this.listData.unshift(task);
      else this.listData.push(task);
    }
    // The new row may have changed the index of the reincarnation task.
    if (this._zhuanShengIdx >= 0) {
      this._zhuanShengIdx = this.listData.findIndex(
        (listed) => isTrace(listed) && listed.task_type === TaskTraceModel.ins().ReincarnaType,
      );
    }
  }
}

/** Whether this row isn't a real task, but only marks the end of the side tasks. */
function endsSideTasks({ nextTaskList }: TaskRow): boolean {
  return nextTaskList.length > 0 && nextTaskList.every((next) => next === 0);
}

/** Stores that the player has finished all main tasks. */
function publishEndOfMainTasks(): void {
  MainTaskManager.ins().taskId = -1;
  TaskTraceModel.ins().taskId = TaskTraceModel.MAX_TASK;
  Observer.ins().notify(TaskEvent.TASK_NPC_ID_EFFECT, [0]);
}
