import { JobEnum, SkillGroupEnum } from '../../core/enums';

/** For each job the groups of skills with which it attacks single targets when no other skill is ready. */
export const SINGLE_SKILLS: Readonly<Record<number, readonly SkillGroupEnum[]>> = {
  [JobEnum.Warrior]: [SkillGroupEnum.WarriorCiSha],
  [JobEnum.Master]: [SkillGroupEnum.MasterThunder],
  [JobEnum.Taoist]: [SkillGroupEnum.TaoistFireRune],
};
