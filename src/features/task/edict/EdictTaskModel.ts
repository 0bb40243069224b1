import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { EdictTaskData } from './EdictTaskData';

/** The reward of an edict, by its number of stars. */
interface TokenTaskRow {
  id: number;
  star: number;
  /** How many edicts are rewarded each day. All rows have the same number. */
  times: number;
  reward: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    TokenTask: Table<TokenTaskRow>;
  }
}

/** `state` of an edict whose reward was claimed. */
export const FINISHED = 2;

/** The edicts that the player can choose from today, and his progress. */
export class EdictTaskModel extends BaseClass {
  /** The item that pays for new edicts to choose from. */
  readonly itemId = 1_018_190;
  /** The offered edicts, by `index`. */
  taskData: ReadonlyMap<number, EdictTaskData> = new Map();
  /** `index` of the edict that the player has taken; 0 for none. */
  taskIndex = 0;
  /** Kills for the edict that the player has taken. */
  killCount = 0;
  /** How many more edicts are rewarded today. */
  rewardCount = 0;

  private maxCount = 0;
  private byStar: Map<number, TokenTaskRow> | null = null;

  getTask(): EdictTaskData | undefined {
    return this.taskData.get(this.taskIndex);
  }

  /** How many edicts are rewarded each day. */
  getMaxCount(): number {
    this.maxCount ||= Object.values(ConfigData.ins().TokenTask)[0]?.times ?? 0;
    return this.maxCount;
  }

  /** Returns the row with the reward of edicts with this number of stars. */
  getstarCfg(star: number): TokenTaskRow | undefined {
    this.byStar ??= new Map(Object.values(ConfigData.ins().TokenTask).map((row) => [row.star, row]));
    return this.byStar.get(star);
  }

  /**
   * Returns what the list of tasks shows: the edict that the player has taken, or a summary. Returns `undefined` when
   * no more edicts are rewarded today.
   */
  getTaskClass(): EdictTaskData | undefined {
    if (this.rewardCount === 0) return undefined;
    const task = this.getTask();
    if (task && task.state !== FINISHED) return task;
    return Object.assign(new EdictTaskData(), { num: this.getMaxCount() });
  }

  /** Whether the player can claim the reward of the edict that he has taken. */
  isReady({ index, state, num }: EdictTaskData): boolean {
    return index !== 0 && state !== FINISHED && this.killCount >= num;
  }
}
