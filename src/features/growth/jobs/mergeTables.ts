import type { Table } from '../../../core/ConfigData';
import { RoleModel } from '../../../model/role/RoleModel';

/** One of the tasks on the way to a second job. */
export interface MergeTaskRow {
  /** Its place among the three. */
  id: number;
  pic: string;
  taskName: string;
  taskType: readonly [type: number, state: number];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    MergeTask: Table<MergeTaskRow>;
  }
}

/** The jobs that the player could take beside his own. */
export const otherJobs = (): number[] => [1, 2, 3].filter((job) => job !== RoleModel.ins().info.job);
