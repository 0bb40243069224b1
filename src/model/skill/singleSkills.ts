import { JobEnum, SkillGroupEnum } from '../../core/enums';

/** The strikes and spells against one foe that a job always has at hand. */
export const SINGLE_SKILLS: Readonly<Record<number, readonly SkillGroupEnum[]>> = {
  [JobEnum.Warrior]: [SkillGroupEnum.WarriorCiSha],
  [JobEnum.Master]: [SkillGroupEnum.MasterThunder],
  [JobEnum.Taoist]: [SkillGroupEnum.TaoistFireRune],
};
