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
    /** Monsters of the merge scenes; those of type 1 aren't attacked by themselves. */
    MergeDummy: Table<{ mapId: number; monsterId: number; type: number }>;
  }
}

/** The jobs that the player could take beside his own. */
export const otherJobs = (): number[] => [1, 2, 3].filter((job) => job !== RoleModel.ins().info.job);
