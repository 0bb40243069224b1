import { TaskEvent, type TaskTrace } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { type ConditionKind, getConditionType, isConditionCanDo } from '../conditions';
import { EdictTaskData } from '../edict/EdictTaskData';
import { EdictTaskModel } from '../edict/EdictTaskModel';
import { MainTaskManager } from '../MainTaskManager';

export type Tracked = TaskTrace | EdictTaskData;

const COUNTED_HUNT = 210;
const REWARD_TAKEN = 1;

const isTrace = (one: Tracked): one is TaskTrace => !(one instanceof EdictTaskData);

const rowOf = ({ task_type, task_state }: TaskTrace): TaskRow | undefined =>
  TaskTraceModel.ins().getTaskVo(task_type, task_state);

/** A hunt that leads home, and has reached its count. */
const isHuntOver = (record: TaskTrace): boolean =>
  record.task_state === COUNTED_HUNT && rowOf(record)?.taskNum === record.task_param;

/** The tasks that the panel lists. It alone says which main task the player is at. */
export class TrackedTasks {
  listData: Tracked[] = [];
  /** The last list as it came. */
  taskAry: readonly TaskTrace[] = [];
  /** States that have just come and owe the player their effect. */
  taskEffArr: number[] = [];
  havemaintask = false;
  /** Where the task of the next turn stands; −1 for nowhere. */
  _zhuanShengIdx = -1;

  take(records: readonly TaskTrace[]): void {
    const known = this.listData.filter(isTrace).map(({ task_state }) => task_state);
    const before = TaskTraceModel.ins().taskId;
    const wasHuntOver = this.taskAry.some(isHuntOver);
    this.taskAry = records;
    this.listData = [];
    this.havemaintask = false;
    this._zhuanShengIdx = -1;
    for (const record of records) {
      if (!this.admit(record)) continue;
      if (!wasHuntOver && isHuntOver(record))
        MainTaskManager.ins().taskGuideId = rowOf(record)?.taskId ?? null;
      if (!known.includes(record.task_state) && !this.taskEffArr.includes(record.task_state))
        this.taskEffArr.push(record.task_state);
      this.listData.push(record);
    }
    this.placeEdict();
    if (!this.havemaintask) {
      MainTaskManager.ins().taskId = -1;
      TaskTraceModel.ins().taskId = TaskTraceModel.MAX_TASK;
      Observer.ins().notify(TaskEvent.TASK_NPC_ID_EFFECT, [0]);
    } else if (before !== TaskTraceModel.ins().taskId) {
      Observer.ins().notify(TaskEvent.TASK_UPDATE);
    }
  }

  /** The day's bounties have changed. */
  updateEdict(): void {
    const at = this.listData.findIndex((one) => !isTrace(one));
    if (at >= 0) this.listData.splice(at, 1);
    this.placeEdict();
  }

  /** A bounty that the player has grown strong enough for comes into the list. */
  addPossibleBounty(): void {
    const model = TaskTraceModel.ins();
    const next = this.taskAry.find((record) => {
      const row = rowOf(record);
      return row && model.isAwardTask(row) && !this.listData.includes(record) && isConditionCanDo(row);
    });
    if (next) this.listData.push(next);
  }

  mainTaskAsks(kind: ConditionKind): boolean {
    const row = TaskTraceModel.ins().getTaskVoById(TaskTraceModel.ins().taskId);
    return row !== undefined && getConditionType(row, kind);
  }

  /** A bounty whose reward was taken, and which only has to be handed in. */
  claimedBounty(): number | undefined {
    const model = TaskTraceModel.ins();
    return this.listData.filter(isTrace).find((record) => {
      const row = rowOf(record);
      const isReady = row && model.isAwardTask(row) && model.submitTask.includes(record.task_state);
      return isReady && BossRewardModel.ins().getAwardBossRewardState(row.subAttribute2) === REWARD_TAKEN;
    })?.task_state;
  }

  /** Takes a state off the list of the new ones; false when it isn't there. */
  takeNew(state: number): boolean {
    const at = this.taskEffArr.indexOf(state);
    if (at >= 0) this.taskEffArr.splice(at, 1);
    return at >= 0;
  }

  /** Notes what a record means; false when it isn't shown. */
  private admit(record: TaskTrace): boolean {
    const model = TaskTraceModel.ins();
    if (record.task_type === model.ReincarnaType) {
      this._zhuanShengIdx = this.listData.length;
      return true;
    }
    const row = rowOf(record);
    if (!row) return false;
    if (model.isMainTask(row)) {
      this.havemaintask = true;
      // Whoever hears of the change still finds the last task's state.
      MainTaskManager.ins().taskId = row.taskId;
      model.taskId = row.taskId;
    } else if (model.isAwardTask(row)) {
      if (!isConditionCanDo(row)) return false;
    } else if (model.isBranchTask(row)) {
      const isOver = row.nextTaskList.length > 0 && row.nextTaskList.every((next) => next === 0);
      model.zhiXianTaskId = isOver ? 0 : row.taskId;
      if (isOver) return false;
    } else if (model.isJobTask(row)) {
      model.jobTaskId = row.taskId;
    }
    return true;
  }

  /** One that can be handed in stands first, any other last. */
  private placeEdict(): void {
    const task = EdictTaskModel.ins().getTaskClass();
    if (task && ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_EDICT_TASK)) {
      if (EdictTaskModel.ins().isReady(task)) this.listData.unshift(task);
      else this.listData.push(task);
    }
    if (this._zhuanShengIdx >= 0)
      this._zhuanShengIdx = this.listData.findIndex(
        (one) => isTrace(one) && one.task_type === TaskTraceModel.ins().ReincarnaType,
      );
  }
}
