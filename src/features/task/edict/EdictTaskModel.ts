import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { EdictTaskData } from './EdictTaskData';

interface TokenTaskRow {
  id: number;
  star: number;
  /** How many tasks pay in a day. */
  times: number;
  reward: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TokenTask: Table<TokenTaskRow>;
  }
}

const FINISHED = 2;

/** The day's bounties on bosses. */
export class EdictTaskModel extends BaseClass {
  /** The token that has others offered. */
  readonly itemId = 1_018_190;
  /** By their place in the list. */
  taskData: ReadonlyMap<number, EdictTaskData> = new Map();
  /** The taken task; 0 for none. */
  taskIndex = 0;
  killCount = 0;
  /** Tasks that still pay. */
  rewardCount = 0;

  private maxCount = 0;
  private byStar: Map<number, TokenTaskRow> | null = null;

  getTask(): EdictTaskData | undefined {
    return this.taskData.get(this.taskIndex);
  }

  getMaxCount(): number {
    this.maxCount ||= Object.values(ConfigData.ins().TokenTask)[0]?.times ?? 0;
    return this.maxCount;
  }

  getstarCfg(star: number): TokenTaskRow | undefined {
    this.byStar ??= new Map(Object.values(ConfigData.ins().TokenTask).map((row) => [row.star, row]));
    return this.byStar.get(star);
  }

  /** What the task panel shows of them. */
  getTaskClass(): EdictTaskData | undefined {
    if (this.rewardCount === 0) return undefined;
    const task = this.getTask();
    if (task && task.state !== FINISHED) return task;
    return Object.assign(new EdictTaskData(), { num: this.getMaxCount() });
  }

  /** Enough bosses have fallen for a task. */
  isReady({ index, state, num }: EdictTaskData): boolean {
    return index !== 0 && state !== FINISHED && this.killCount >= num;
  }
}
