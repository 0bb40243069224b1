import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { type JsonObject, numberOf, rowsOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { countProgress, type TaskGoal } from './countProgress';

/** A task that the player must finish to reach a VIP level. */
interface VipTaskRow extends TaskGoal {
  index: number;
  /** The VIP level for which the task is needed. */
  vipId: number;
  des: string;
  gift: readonly Reward[];
  /** The window in which the player can work on the task, and its tab. */
  trans: readonly number[];
  trans2: readonly number[];
  /** The text of the button that opens the window for the task. */
  jumpdes: string;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    VipTask: Table<VipTaskRow>;
  }
}

/** The states of a task. Tasks with lower numbers are listed first. */
export const TaskState = { claimable: 0, unfinished: 1, claimed: 2 } as const;

/** A row in the list of VIP tasks. */
export interface VipTaskItem {
  index: number;
  vipLevel: number;
  des: string;
  awardArr: readonly Reward[];
  taskOpen: readonly number[];
  taskOpen2: readonly number[];
  taskStr: string;
  taskNeedNum: number;
  /** Number for what the player must do, for example reach a level. */
  taskId: number;
  /** How far the player has got, for example the number of monsters that he has killed. */
  taskNum: number;
  /** The state of the task, see `TaskState`. */
  state: number;
}

/** Stands in `taskGainInfo` for the gift of a VIP level. All other numbers there are kinds of tasks. */
const GIFT = 0;

/** Data about the player's VIP level, the tasks for the next level, and the rewards that he has claimed. */
export class VipModel extends BaseClass {
  vipLevel = 0;
  curLevelCashNum = 0;
  /** Progress in the tasks that the server counts. Each entry is a pair: the kind of task and the player's number. */
  taskInfo: readonly number[][] = [];
  /** The claimed rewards. Each entry is a pair: the VIP level, and the kind of task or `GIFT`. */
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

  /** The next VIP level. If the player has the highest level, returns that one. */
  get nextVipLevel(): number {
    return Math.min(this.vipLevel + 1, this.vipMaxLevel);
  }

  getVipCfgByLevel(level: number) {
    return ConfigData.ins().VipLevel[level];
  }

  /** The tasks that the player must finish for a VIP level. */
  getTaskConfigById(level: number): readonly VipTaskRow[] {
    return allBy(ConfigData.ins().VipTask, { vipId: level });
  }

  /** The tasks for a VIP level with their states. Tasks with a reward to claim come first, finished ones last. */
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

  /** How far the player has got with a task. The client counts some kinds of tasks, and the server the others. */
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

  /** For how many tasks of the next VIP level the player has claimed the reward. */
  getCurCompleteNum(): number {
    return this.taskGainInfo.filter(([level, kind]) => level === this.nextVipLevel && kind !== GIFT).length;
  }

  /** Whether the player has finished all tasks for the next VIP level and claimed their rewards. */
  canLevelUp(): boolean {
    if (this.vipLevel >= this.vipMaxLevel) return false;
    return this.getTaskStateByVipLevel(this.nextVipLevel).every(({ state }) => state === TaskState.claimed);
  }

  /**
   * The lowest VIP level that the player has reached and whose gift he hasn't claimed. If there is none, the next
   * level.
   */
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

  /** Whether the tab of a VIP level has a red dot: there is a reward to claim, or the player can level up. */
  hasRedVipLevel(level: number): boolean {
    if (level <= this.vipLevel && this.hasVipAwardByVipLevel(level)) return true;
    return level === this.nextVipLevel && (this.hasTaskAwardRed() || this.canLevelUp());
  }

  hasRed(): boolean {
    return this.hasVipAwardRed() || this.hasTaskAwardRed() || this.canLevelUp();
  }

  private findLevelWithGift(): number | undefined {
    const levels = Object.keys(ConfigData.ins().VipLevel).map(Number);
    // Skip level 0, which stands for players without a VIP level.
    return levels.find((level) => level > 0 && level <= this.vipLevel && this.hasVipAwardByVipLevel(level));
  }

  private isClaimed(level: number, kind: number): boolean {
    return this.taskGainInfo.some(([ofLevel, ofKind]) => ofLevel === level && ofKind === kind);
  }
}
