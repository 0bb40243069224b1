import { SkillModel } from '../../../model/skill/SkillModel';

/**
 * Puts a companion's skill into a slot of the present skill plan, and takes it out of its earlier slot. Slots are
 * counted from 1 like those of the formation. `SkillService.savePlans` stores the change on the server.
 */
export function moveSkillInPlan(slot: number, skillId: number): void {
  const { plans } = SkillModel.ins();
  plans.clearHeroSkillByType(plans.currUseSkillPlan, skillId);
  plans.saveHeroSkillSet(plans.currUseSkillPlan, slot - 1, skillId);
}
