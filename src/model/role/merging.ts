import { ConfigData, type Table } from '../../core/ConfigData';
import { RoleModel } from './RoleModel';

/** What a job gives together with a second one. */
interface ProfessionalMergeRow {
  /** Skills that the pair brings, and those that awaken in it. */
  mergePreview: readonly number[];
  awakeningPreview: readonly number[];
  mergeAward: readonly (readonly [itemId: number, count: number, bind: number])[];
  /** The skill that joins the skill bar. */
  mergeSkill: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** By ten times the job and the second one. */
    ProfessionalMerge: Table<ProfessionalMergeRow>;
  }
}

/** What the own job gives together with a second one. */
export const mergeRow = (second: number): ProfessionalMergeRow | undefined =>
  ConfigData.ins().ProfessionalMerge[10 * RoleModel.ins().info.job + second];
