import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { EdictTaskData } from './EdictTaskData';

/** A row of the table with the rewards for edicts (daily tasks to kill a boss). */
interface TokenTaskRow {
  id: number;
  star: number;
  /** How many edicts give a reward each day. All rows have the same number. */
  times: number;
  reward: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TokenTask: Table<TokenTaskRow>;
  }
}

/** Value of `state` after the player has claimed the reward. */
export const FINISHED = 2;

/** Data about edicts, the daily tasks to kill a boss: which ones the player can choose from, and how far he has got. */
export class EdictTaskModel extends BaseClass {
  /** The item with which the player pays to get other edicts to choose from. */
  readonly itemId = 1_018_190;
  /** The edicts that the player can choose from. The key is `index`. */
  taskData: ReadonlyMap<number, EdictTaskData> = new Map();
  /** The `index` of the edict that the player has accepted; 0 for none. */
  taskIndex = 0;
  /** How many bosses the player has killed for the accepted edict. */
  killCount = 0;
  /** For how many more edicts the player can get a reward today. */
  rewardCount = 0;

  private maxCount = 0;
  private byStar: Map<number, TokenTaskRow> | null = null;

  getTask(): EdictTaskData | undefined {
    return this.taskData.get(this.taskIndex);
  }

  /** How many edicts give a reward each day. */
  getMaxCount(): number {
    this.maxCount ||= Object.values(ConfigData.ins().TokenTask)[0]?.times ?? 0;
    return this.maxCount;
  }

  /** The table row with the reward for an edict with this number of stars. */
  getstarCfg(star: number): TokenTaskRow | undefined {
    this.byStar ??= new Map(Object.values(ConfigData.ins().TokenTask).map((row) => [row.star, row]));
    return this.byStar.get(star);
  }

  /**
   * What the list of tasks shows: the accepted edict, or a row that sums up all edicts. Undefined if the player can't
   * get more rewards today.
   */
  getTaskClass(): EdictTaskData | undefined {
    if (this.rewardCount === 0) return undefined;
    const task = this.getTask();
    if (task && task.state !== FINISHED) return task;
    return Object.assign(new EdictTaskData(), { num: this.getMaxCount() });
  }

  /** Whether the player can claim the reward of this edict. */
  isReady({ index, state, num }: EdictTaskData): boolean {
    return index !== 0 && state !== FINISHED && this.killCount >= num;
  }
}
