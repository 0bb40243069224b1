import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { type JsonObject, numberOf, rowsOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { countProgress, type TaskGoal } from './countProgress';

/** A task that the player must finish for the next VIP level. */
interface VipTaskRow extends TaskGoal {
  index: number;
  /** The VIP level that the task leads to. */
  vipId: number;
  des: string;
  gift: readonly Reward[];
  /** The window in which the player can work on the task, and its tab. */
  trans: readonly number[];
  trans2: readonly number[];
  /** The text of the button that opens this window. */
  jumpdes: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    VipTask: Table<VipTaskRow>;
  }
}

/** The states of a task. Tasks are listed in this order. */
export const TaskState = { claimable: 0, unfinished: 1, claimed: 2 } as const;

/** A task as the window shows it. */
export interface VipTaskItem {
  index: number;
  vipLevel: number;
  des: string;
  awardArr: readonly Reward[];
  taskOpen: readonly number[];
  taskOpen2: readonly number[];
  taskStr: string;
  taskNeedNum: number;
  /** The kind of task. */
  taskId: number;
  /** The player's progress. */
  taskNum: number;
  /** A value of `TaskState`. */
  state: number;
}

/** In `taskGainInfo`, this stands in place of a kind of task for the gift of a VIP level. */
const GIFT = 0;

/** The player's VIP level, the tasks for the next level, and the rewards that he has claimed for them. */
export class VipModel extends BaseClass {
  vipLevel = 0;
  curLevelCashNum = 0;
  /** The player's progress in the tasks that only the server can count: pairs of a kind of task and a number. */
  taskInfo: readonly number[][] = [];
  /** The claimed rewards: pairs of a VIP level, and a kind of task or `GIFT`. */
  taskGainInfo: readonly number[][] = [];

  setVipInfo({ vipLevel, cashNum, task, data }: JsonObject): void {
    this.vipLevel = numberOf(vipLevel);
    this.curLevelCashNum = numberOf(cashNum);
    this.taskInfo = rowsOf(task);
    this.taskGainInfo = rowsOf(data);
  }

  get vipMaxLevel(): number {
    return Math.max(...Object.keys(ConfigData.ins().VipLevel).map(Number), 0);
  }

  /** The next VIP level, or the highest one if the player has reached it. */
  get nextVipLevel(): number {
    return Math.min(this.vipLevel + 1, this.vipMaxLevel);
  }

  getVipCfgByLevel(level: number) {
    return ConfigData.ins().VipLevel[level];
  }

  /** The tasks that lead to a VIP level. */
  getTaskConfigById(level: number): readonly VipTaskRow[] {
    return allBy(ConfigData.ins().VipTask, { vipId: level });
  }

  /** The tasks that lead to a VIP level, with their states. Claimable ones come first, claimed ones last. */
  getTaskStateByVipLevel(level: number): VipTaskItem[] {
    return this.getTaskConfigById(level)
      .map((row) => this.makeTaskItem(row))
      .sort((a, b) => a.state - b.state);
  }

  private makeTaskItem(row: VipTaskRow): VipTaskItem {
    const isLevelReached = row.vipId <= this.vipLevel;
    const progress = isLevelReached ? row.taskNum : this.getTaskCurNum(row);
    let state: number = progress >= row.taskNum ? TaskState.claimable : TaskState.unfinished;
    if (isLevelReached || this.isClaimed(row.vipId, row.taskType)) state = TaskState.claimed;
    return {
      index: row.index,
      vipLevel: row.vipId,
      des: row.des,
      awardArr: row.gift,
      taskOpen: row.trans,
      taskOpen2: row.trans2,
      taskStr: row.jumpdes,
      taskNeedNum: row.taskNum,
      taskId: row.taskType,
      taskNum: progress,
      state,
    };
  }

  /** The player's progress in a task. Some kinds are counted in the client, the others by the server. */
  getTaskCurNum(row: VipTaskRow): number {
    return countProgress(row) ?? this.taskInfo.find(([kind]) => kind === row.taskType)?.[1] ?? 0;
  }

  /** Whether the player has claimed the gift of a VIP level. */
  getVipGiftState(level: number): boolean {
    return this.isClaimed(level, GIFT);
  }

  hasVipAwardByVipLevel(level: number): boolean {
    return !this.getVipGiftState(level);
  }

  /** The number of tasks for the next VIP level whose rewards are claimed. */
  getCurCompleteNum(): number {
    return this.taskGainInfo.filter(([level, kind]) => level === this.nextVipLevel && kind !== GIFT).length;
  }

  /** Whether the player has finished all tasks for the next VIP level and claimed their rewards. */
  canLevelUp(): boolean {
    if (this.vipLevel >= this.vipMaxLevel) return false;
    return this.getTaskStateByVipLevel(this.nextVipLevel).every(({ state }) => state === TaskState.claimed);
  }

  /** The first reached VIP level whose gift isn't claimed. If there is none, the next level. */
  getHasAwardViplevel(): number {
    return this.findLevelWithGift() ?? this.nextVipLevel;
  }

  /** Whether the player can claim the gift of any VIP level. */
  hasVipAwardRed(): boolean {
    return this.findLevelWithGift() !== undefined;
  }

  /** Whether the player can claim the reward of any task. */
  hasTaskAwardRed(): boolean {
    return this.getTaskStateByVipLevel(this.nextVipLevel).some(({ state }) => state === TaskState.claimable);
  }

  /** Whether the tab of a VIP level has a red dot: something can be claimed there, or the level can be reached. */
  hasRedVipLevel(level: number): boolean {
    if (level <= this.vipLevel && this.hasVipAwardByVipLevel(level)) return true;
    return level === this.nextVipLevel && (this.hasTaskAwardRed() || this.canLevelUp());
  }

  hasRed(): boolean {
    return this.hasVipAwardRed() || this.hasTaskAwardRed() || this.canLevelUp();
  }

  private findLevelWithGift(): number | undefined {
    const levels = Object.keys(ConfigData.ins().VipLevel).map(Number);
    // The table has a row 0 for players without a VIP level.
    return levels.find((level) => level > 0 && level <= this.vipLevel && this.hasVipAwardByVipLevel(level));
  }

  private isClaimed(level: number, kind: number): boolean {
    return this.taskGainInfo.some(([ofLevel, ofKind]) => ofLevel === level && ofKind === kind);
  }
}
