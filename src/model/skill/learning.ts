import { ConfigData } from '../../core/ConfigData';
import { RoleModel } from '../role/RoleModel';
import type { SkillLevelRow, SkillsRow } from './skillTables';

/** Whether the player's levels are high enough for a skill. */
export function canLearn({ needLevel = 0, spquiredLevel = 0 }: SkillsRow): boolean {
  const { level, zslevel } = RoleModel.ins().info;
  return level >= needLevel && zslevel >= spquiredLevel;
}

/** The books that the player needs for the next level of a skill, or for the first level if he hasn't learned it. */
export const booksFor = (id: number, isLearned: boolean): SkillLevelRow['skillBook'] =>
  ConfigData.ins().SkillLevel[100 * (isLearned ? id + 1 : id) + 1]?.skillBook ?? [];
