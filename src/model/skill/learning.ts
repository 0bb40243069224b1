import { ConfigData } from '../../core/ConfigData';
import { RoleModel } from '../role/RoleModel';
import type { SkillLevelRow, SkillsRow } from './skillTables';

/** Whether the player has come far enough to learn a skill. */
export function canLearn({ needLevel, spquiredLevel }: SkillsRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return level >= needLevel && zslevel >= spquiredLevel;
}

/** Items that a learned skill's next level takes, or the first one. */
export const booksFor = (id: number, isLearned: boolean): SkillLevelRow['skillBook'] =>
  ConfigData.ins().SkillLevel[100 * (isLearned ? id + 1 : id) + 1]?.skillBook ?? [];
