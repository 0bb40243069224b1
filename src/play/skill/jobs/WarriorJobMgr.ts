/*
 * Picks the skill for the warrior's automatic attacks, and turns a click on one of his plain
 * attacks into an action of the own player. Both paths ask `NewSkillManager` first: a skill that
 * already waits there goes before a new choice, and a click that it doesn't accept as a switch is
 * left to the general handling. The instance isn't asked for until somebody calls the entry in
 * `choosers`.
 */
import { EnumPlayerAction, JobEnum, SkillGroupEnum } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SINGLE_SKILLS } from '../../../model/skill/singleSkills';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ActMyseflManager } from '../../actions/ActMyseflManager';
import { TargetSelectManager } from '../../target/TargetSelectManager';
import { NewSkillManager } from '../NewSkillManager';
import { BaseJobMgr } from './BaseJobMgr';
import { choosers } from './choosers';

/** Two of the warrior's skills are plain attacks: the player switches between them, and the chosen one is repeated. */
class WarriorJobMgr extends BaseJobMgr {
  protected override readonly singleSkills = SINGLE_SKILLS[JobEnum.Warrior];

  /** The skill of the next automatic attack. Against several monsters, the one that hits all of them is preferred. */
  getAutoGeneralAttackSkillId(): number {
    const manager = NewSkillManager.ins();
    const waiting = manager.getMorphologySkill() || manager.usePreSkill()?.skillId;
    if (waiting) return waiting;
    const isCrowd = this.countMonsters(BaseSceneManager.myPlayer.logicPos) >= GConst.GROUP_ATT_NUM;
    const forCrowd = isCrowd ? this.getReady(SkillGroupEnum.WarriorIceMoon) : 0;
    // `getReady` gives 0 for a skill that can't be cast now, so `||` moves on to the next choice.
    // The last choice only looks up the learned skill, and may return one that isn't ready.
    return (
      forCrowd ||
      this.getReady(SkillGroupEnum.WarriorCiSha) ||
      SkillModel.ins().learned.getSkillIdByGroup(SkillGroupEnum.WarriorIceMoon)
    );
  }

  override getAutoAttackSkillInfo(): number[] {
    return [this.getAutoGeneralAttackSkillId()];
  }

  override handGeneralAttack(skill: number): boolean {
    const manager = NewSkillManager.ins();
    if (!manager.isCanChangSwitchSkill(skill)) return false;
    const selection = TargetSelectManager.ins();
    if (!selection.getLockObj()) selection.autoChangeTarget(true);
    // The target is read again because `autoChangeTarget` may have found nobody; then the action
    // without a target is executed.
    const hasTarget = selection.getLockObj() !== null;
    const { x, y } = BaseSceneManager.assets.getMouseLogicPos();
    const learned = SkillModel.ins().learned.getSkillIdByGroup(
      SkillModel.ins().records.getSkillGroup(skill) ?? 0,
    );
    const { EXECUTE_ACTION_ATTACK_TRACE, EXECUTE_ACTION_ATTACK_NULL } = EnumPlayerAction;
    const action = hasTarget ? EXECUTE_ACTION_ATTACK_TRACE : EXECUTE_ACTION_ATTACK_NULL;
    ActMyseflManager.ins().executeAction(action, 0, x, y, 0, learned);
    return true;
  }

  override handDoSkill(skill: number): boolean {
    return NewSkillManager.ins().isCanChangSwitchSkill(skill) || super.handDoSkill(skill);
  }
}

choosers[JobEnum.Warrior] = () => WarriorJobMgr.ins();
