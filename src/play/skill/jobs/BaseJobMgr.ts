import { BaseClass } from '../../../core/BaseClass';
import { HarmSkill, SkillGroupEnum, SkillLockType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { AnimaType } from '../../../core/kinds';
import type { SceneFightAvatar } from '../../../figures/avatar/SceneFightAvatar';
import { HeroModel } from '../../../model/companion/HeroModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { lead } from '../../../world/lead';
import { ObjetManager } from '../../../world/ObjetManager';
import { TargetSelectManager } from '../../target/TargetSelectManager';
import { NewSkillManager } from '../NewSkillManager';
import { choosers, type SkillChooser } from './choosers';

const lockedTarget = () => TargetSelectManager.ins().getLockObj();

const hasBuffOf = (skill: number, avatar: SceneFightAvatar | null): boolean =>
  avatar?.hasBuffByEntry(SkillModel.ins().records.getSkillBuffId(skill)) ?? false;

/** Whether the own player has the buff of a skill. */
const isOnMe = (skill: number) => hasBuffOf(skill, BaseSceneManager.myPlayer);

/** Whether a cast would have no effect, because its buff or fire is still there. By group of skills. */
const WASTED: Partial<Record<number, (skill: number) => boolean>> = {
  [SkillGroupEnum.MasterFirePrairie]: () => {
    const target = lockedTarget();
    return target !== null && ObjetManager.ins().targetUnderHasFill(target);
  },
  [SkillGroupEnum.MasterIceShadow]: isOnMe,
  [SkillGroupEnum.TaoistGodProBody]: isOnMe,
  [SkillGroupEnum.TaoistGroupPoision]: (skill) => hasBuffOf(skill, lockedTarget()),
};

/** Groups of summoning skills. */
const SUMMONS: readonly number[] = [SkillGroupEnum.TaoistCallTiger, SkillGroupEnum.TaoistCallTherion];

/** Chooses the skills of the own player. Each job has a subclass; this class itself is for players without a job. */
export class BaseJobMgr extends BaseClass implements SkillChooser {
  /** Skills for one target that automatic fights always use. The first one is the job's plain attack. */
  protected readonly singleSkills: readonly number[] = [];

  getAutoShowSkill(): number {
    const target = lockedTarget();
    if (!target) return 0;
    const manager = NewSkillManager.ins();
    const ofForm = manager.getMorphologySkill();
    if (ofForm) return ofForm;
    const ofCompanion = HeroModel.ins().skillIds.find((skill) => manager.canUse(skill));
    return ofCompanion || this.getPreUsed() || this.chooseFor(target);
  }

  isWasted(skill: number): boolean {
    const group = SkillModel.ins().records.getSkillGroup(skill) ?? 0;
    return WASTED[group]?.(skill) ?? (SUMMONS.includes(group) && !this.canAutoCallMonster(group));
  }

  getReady(group: number): number {
    const skill = SkillModel.ins().learned.getSkillIdByGroup(group);
    if (!skill || this.isWasted(skill)) return 0;
    return NewSkillManager.ins().canUse(skill) ? skill : 0;
  }

  canAutoCallMonster(_group: number): boolean {
    return false;
  }

  getGeneralSingleAttackSkill(): number {
    return (
      NewSkillManager.ins().getMorphologySkill() ||
      SkillModel.ins().learned.getSkillIdByGroup(this.singleSkills[0])
    );
  }

  handGeneralAttack(_skill: number): boolean {
    return false;
  }

  getAutoAttackSkillInfo(): number[] {
    return [this.getAutoShowSkill()];
  }

  setSkillMonster(_id: number, _entry: number): void {}

  getCallGroup(_entry: number): number {
    return 0;
  }

  getSingleSkills(): readonly number[] {
    return this.singleSkills;
  }

  handDoSkill(skill: number): boolean {
    const manager = NewSkillManager.ins();
    const kind = SkillModel.ins().records.getSkill(skill)?.isl;
    if (kind === SkillLockType.All || !manager.canPreUse(skill)) return true;
    // The player still has to click a place on the ground. Only an automatic fight knows one already.
    if (kind === SkillLockType.Active && !lead.isRunning) return true;
    manager.preUseSkillInfo = manager.createAction(skill);
    return manager.preUseSkillInfo !== null;
  }

  reset(): void {}

  /** Counts the monsters around a cell, without those that the own player may not attack. */
  protected countMonsters(center: { x: number; y: number }): number {
    const { assets } = BaseSceneManager;
    return assets.findNearObjsGridNum(AnimaType.Monster, GConst.GROUP_ATT_GRID, center)?.length ?? 0;
  }

  /** The skill that waits until it is ready; 0 if none is ready or its cast would have no effect. */
  private getPreUsed(): number {
    const skill = NewSkillManager.ins().usePreSkill()?.skillId ?? 0;
    return this.isWasted(skill) ? 0 : skill;
  }

  /** Chooses the first skill that is ready: one for many targets if several monsters are near, otherwise one for a single target. */
  private chooseFor(target: SceneFightAvatar): number {
    const { onHookSkillGroup } = SkillModel.ins().learned;
    const forMany = onHookSkillGroup[HarmSkill.Group];
    const isCrowd = this.countMonsters(target.logicPos) >= GConst.GROUP_ATT_NUM && forMany.length > 0;
    for (const { groupId } of isCrowd ? forMany : onHookSkillGroup[HarmSkill.Single]) {
      if (groupId === SkillGroupEnum.HeroMumboAngry || !this.isAllowed(groupId)) continue;
      if (groupId === SkillGroupEnum.Warriorbarbarous && target.info?.isMonster) continue;
      const skill = this.getReady(groupId);
      if (skill) return skill;
    }
    return 0;
  }

  /** Whether an automatic fight may use a group. The player can exclude any group but the plain attack. */
  private isAllowed(group: number): boolean {
    return this.singleSkills.includes(group) || NewSkillManager.ins().skillIsSetingUse(group);
  }
}

choosers[0] = () => BaseJobMgr.ins();
