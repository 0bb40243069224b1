import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { type JsonObject, numberOf, rowsOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { type TaskAim, taskCounts } from './taskCounts';

interface VipTaskRow extends TaskAim {
  index: number;
  /** The rank that it leads to. */
  vipId: number;
  des: string;
  gift: readonly Reward[];
  /** Windows where it is done, each with its tab. */
  trans: readonly number[];
  trans2: readonly number[];
  jumpdes: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    VipTask: Table<VipTaskRow>;
  }
}

export const TaskState = { due: 0, open: 1, claimed: 2 } as const;

export interface VipTaskItem {
  index: number;
  vipLevel: number;
  des: string;
  awardArr: readonly Reward[];
  taskOpen: readonly number[];
  taskOpen2: readonly number[];
  taskStr: string;
  taskNeedNum: number;
  taskId: number;
  taskNum: number;
  state: number;
}

const GIFT = 0;

/** The player's rank, the tasks that lead to the next one, and what was taken for them. */
export class VipModel extends BaseClass {
  vipLevel = 0;
  curLevelCashNum = 0;
  /** Counts that only the server keeps, by the kind of task. */
  taskInfo: readonly number[][] = [];
  /** What was taken: a rank, and 0 for its gift or the kind of its task. */
  taskGainInfo: readonly number[][] = [];

  setVipInfo({ vipLevel, cashNum, task, data }: JsonObject): void {
    this.vipLevel = numberOf(vipLevel);
    this.curLevelCashNum = numberOf(cashNum);
    this.taskInfo = rowsOf(task);
    this.taskGainInfo = rowsOf(data);
  }

  /** The table begins with those who have no rank. */
  get vipMaxLevel(): number {
    return Math.max(...Object.keys(ConfigData.ins().VipLevel).map(Number), 0);
  }

  get nextVipLevel(): number {
    return Math.min(this.vipLevel + 1, this.vipMaxLevel);
  }

  getVipCfgByLevel(level: number) {
    return ConfigData.ins().VipLevel[level];
  }

  getTaskConfigById(level: number): readonly VipTaskRow[] {
    return allBy(ConfigData.ins().VipTask, { vipId: level });
  }

  /** The tasks that lead to a rank: what can be taken first, what was taken last. */
  getTaskStateByVipLevel(level: number): VipTaskItem[] {
    const isOver = level < this.nextVipLevel || level <= this.vipLevel;
    return this.getTaskConfigById(level)
      .map((row) => {
        const taskNum = isOver ? row.taskNum : this.getTaskCurNum(row);
        const isClaimed = isOver || this.has(level, row.taskType);
        const reached = taskNum >= row.taskNum ? TaskState.due : TaskState.open;
        return {
          ...{ index: row.index, vipLevel: level, des: row.des, awardArr: row.gift, taskStr: row.jumpdes },
          ...{ taskOpen: row.trans, taskOpen2: row.trans2, taskNeedNum: row.taskNum, taskId: row.taskType },
          ...{ taskNum, state: isClaimed ? TaskState.claimed : reached },
        };
      })
      .sort((one, other) => one.state - other.state);
  }

  /** How far a task is: counted here where that can be, else by the server. */
  getTaskCurNum(row: VipTaskRow): number {
    return taskCounts(row) ?? this.taskInfo.find(([type]) => type === row.taskType)?.[1] ?? 0;
  }

  /** The gift of a rank was taken. */
  getVipGiftState(level: number): boolean {
    return this.has(level, GIFT);
  }

  hasVipAwardByVipLevel(level: number): boolean {
    return !this.getVipGiftState(level);
  }

  /** Tasks of the next rank whose rewards were taken. */
  getCurCompleteNum(): number {
    return this.taskGainInfo.filter(([level, kind]) => level === this.nextVipLevel && kind !== GIFT).length;
  }

  /** All tasks are done that the next rank asks for. */
  canRise(): boolean {
    return (
      this.vipLevel < this.vipMaxLevel &&
      this.getTaskStateByVipLevel(this.nextVipLevel).every(({ state }) => state === TaskState.claimed)
    );
  }

  /** The first reached rank whose gift waits, or else the next one. */
  getHasAwardViplevel(): number {
    return this.firstWaiting() ?? this.nextVipLevel;
  }

  hasVipAwardRed(): boolean {
    return this.firstWaiting() !== undefined;
  }

  hasTaskAwardRed(): boolean {
    return this.getTaskStateByVipLevel(this.nextVipLevel).some(({ state }) => state === TaskState.due);
  }

  /** Something of a rank can be taken, or it can be reached. */
  hasRedVipLevel(level: number): boolean {
    if (level <= this.vipLevel && this.hasVipAwardByVipLevel(level)) return true;
    return level === this.nextVipLevel && (this.hasTaskAwardRed() || this.canRise());
  }

  hasRed(): boolean {
    return this.hasVipAwardRed() || this.hasTaskAwardRed() || this.canRise();
  }

  private firstWaiting(): number | undefined {
    const ranks = Object.keys(ConfigData.ins().VipLevel).map(Number);
    return ranks.find((level) => level > 0 && level <= this.vipLevel && this.hasVipAwardByVipLevel(level));
  }

  private has(level: number, kind: number): boolean {
    return this.taskGainInfo.some(([one, other]) => one === level && other === kind);
  }
}
