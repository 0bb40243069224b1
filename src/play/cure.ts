import { HeroModel } from '../model/companion/HeroModel';
import { SettingModel } from '../model/settings/SettingModel';
import { SkillModel } from '../model/skill/SkillModel';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { lead } from '../world/lead';
import { NewSkillManager } from './skill/NewSkillManager';

/** Lets a companion heal the own player if his health is lower than he has set, except during an automatic fight. */
export function cure(): void {
  const { autoHealSkill, autoHealSkillValue, autoHealSkillId } = SettingModel.ins().data;
  const isWell = BaseSceneManager.myPlayer.getHpPer() >= autoHealSkillValue;
  if (!autoHealSkill || isWell || lead.isRunning) return;
  const skill = HeroModel.ins().skillIds.find(
    (id) =>
      SkillModel.ins().records.getSkill(id)?.groupId === autoHealSkillId && NewSkillManager.ins().canUse(id),
  );
  if (skill) NewSkillManager.ins().useSkill(skill);
}
