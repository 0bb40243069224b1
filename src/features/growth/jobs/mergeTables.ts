import type { Table } from '../../../core/ConfigData';
import { RoleModel } from '../../../model/role/RoleModel';

/** One of the three tasks for a second job. */
export interface MergeTaskRow {
  /** Number of the task, from 1 to 3. */
  id: number;
  pic: string;
  taskName: string;
  /** `taskType` and `taskState` of the task in the table of tasks. */
  taskType: readonly [type: number, state: number];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    MergeTask: Table<MergeTaskRow>;
  }
}

/** The jobs that the player can choose as his second one. */
export const otherJobs = (): number[] => [1, 2, 3].filter((job) => job !== RoleModel.ins().info.job);
