import { registries } from '../../core/registries';
import { roleHooks } from '../../model/role/roleHooks';
import './jobs/known';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import { NewSkillManager } from './NewSkillManager';

/** Registers the skills, and keeps them up to date when the player's job changes. */
export function contribute(): void {
  registries.services.add('skills', () => SkillService.ins());
  registries.startGame.add('skills', () => SkillService.ins().reqGlobalData());
  roleHooks.jobChanged.add(() => SkillModel.ins().learned.initZhuanCfg());
  roleHooks.skillCooldown.add((skill, milliseconds) => NewSkillManager.ins().startCD(skill, milliseconds));
}
