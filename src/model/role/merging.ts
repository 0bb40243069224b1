import { ConfigData, type Table } from '../../core/ConfigData';
import { RoleModel } from './RoleModel';

/** What a player gets when he merges his job with a second one. */
interface ProfessionalMergeRow {
  /** The skills that the player gets. */
  mergePreview: readonly number[];
  /** The awakened forms that these skills can reach. */
  awakeningPreview: readonly number[];
  mergeAward: readonly (readonly [itemId: number, count: number, bind: number])[];
  /** The new skill that is put into the skill bar. */
  mergeSkill: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The key is ten times the first job, plus the second one. */
    ProfessionalMerge: Table<ProfessionalMergeRow>;
  }
}

/** What the player gets when he merges his job with `second`. */
export const mergeRow = (second: number): ProfessionalMergeRow | undefined =>
  ConfigData.ins().ProfessionalMerge[10 * RoleModel.ins().info.job + second];
