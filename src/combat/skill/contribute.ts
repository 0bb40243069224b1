/*
 * Registers the skill service and its data request at game start, then ties role hooks to the
 * skill code. The singletons are looked up inside the callbacks, so registering doesn't fetch
 * them.
 */
import { registries } from '../../core/registries';
import { roleHooks } from '../../role/roleHooks';
import './jobs/known';
import { NewSkillManager } from './NewSkillManager';
import { SkillModel } from './SkillModel';
import { SkillService } from './SkillService';

/** Brings the skills, and has them follow the own role. */
export function contribute(): void {
  registries.services.add(17, 'skills', () => SkillService.ins());
  registries.startGame.add(15, 'skills', () => SkillService.ins().reqGlobalData());
  roleHooks.jobChanged.add(() => SkillModel.ins.initZhuanCfg());
  roleHooks.skillCooldown.add((skill, milliseconds) => NewSkillManager.ins.startCD(skill, milliseconds));
}
