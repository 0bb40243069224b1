import { registries } from '../../core/registries';
import { roleHooks } from '../../model/role/roleHooks';
import './jobs/known';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import { NewSkillManager } from './NewSkillManager';

/** Brings the skills, and has them follow the own role. */
export function contribute(): void {
  registries.services.add('skills', () => SkillService.ins());
  registries.startGame.add('skills', () => SkillService.ins().reqGlobalData());
  roleHooks.jobChanged.add(() => SkillModel.ins().learned.initZhuanCfg());
  roleHooks.skillCooldown.add((skill, milliseconds) => NewSkillManager.ins().startCD(skill, milliseconds));
}
