import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { SkillModel } from '../../model/skill/SkillModel';
import { PlanSide, type SideEvents } from './PlanSide';
import type { SkillSetSlot, SlotDrag } from './SkillSetSlot';

/** The five slots of a plan that the skill bar shows. */
export class WheelSide extends PlanSide {
  constructor(slots: readonly SkillSetSlot[], events: SideEvents) {
    super(slots, events, 0);
  }

  show(): void {
    for (const [i, slot] of this.slots.entries()) {
      slot.setType = this.plan;
      slot.setSkillId(this.skills[i] ?? 0);
    }
  }

  /** Shows which slots are still locked. In spite of its name, `isOpenGrid` returns true for these. */
  showLocks(): void {
    for (const [i, slot] of this.slots.entries()) slot.isLock = SkillModel.ins().isOpenGrid(i);
  }

  /**
   * Says why the player can't use a slot. The first locked slot names the level that opens it; the others have to wait
   * for the slot before.
   */
  protected override getRefusal(index: number): string {
    if (!this.slots[index].isLock) return '';
    const isFirstLocked = index === 0 || !this.slots[index - 1].isLock;
    return isFirstLocked ? (SkillModel.ins().lockStrAry[index] ?? '') : Lang.get('skill_Tips8');
  }

  protected override put(index: number, skill: number): void {
    SkillModel.ins().plans.saveSkillSet(this.plan, index, skill);
  }

  protected override replace(index: number, skill: number): void {
    this.put(index, skill);
    this.startCooldowns(skill);
  }

  protected override swap(from: number, to: number): void {
    const skill = this.skills[from] ?? 0;
    const otherSkill = this.skills[to] ?? 0;
    const { plans } = SkillModel.ins();
    plans.saveSkillSet(this.plan, from, otherSkill);
    plans.saveSkillSet(this.plan, to, skill);
    this.startCooldowns(skill, otherSkill);
  }

  protected override get skills(): number[] {
    return SkillModel.ins().plans.getSkillSetByType(this.plan);
  }

  /** In the plan in use, skills that have changed their slots start with a full cooldown. */
  private startCooldowns(...skills: number[]): void {
    if (!this.isInUse) return;
    for (const skill of skills) {
      if (skill > 0) SkillModel.ins().changeSkillCd(skill);
    }
  }

  protected override onDrop(index: number, { source, skillId }: SlotDrag): void {
    const replaced = this.skills[index] ?? 0;
    const refusal = this.getDropRefusal(index, source, skillId, replaced);
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    if (source.isPan) this.swap(source.key, index);
    else {
      const { plans } = SkillModel.ins();
      plans.clearSkillByType(this.plan, skillId);
      plans.saveSkillSet(this.plan, index, skillId);
      this.startCooldowns(replaced, skillId);
    }
    this.finish();
  }

  /** The reason why a slot doesn't take a dropped skill; empty if it does. `replaced` is the skill in the slot. */
  private getDropRefusal(index: number, source: SkillSetSlot, skill: number, replaced: number): string {
    const { records } = SkillModel.ins();
    if (source.isHeroSkill) return '请设置到对应的技能栏';
    if (this.slots[index].isLock) return this.getRefusal(index);
    if (records.getSkillNewById(skill)?.generalAttack === 1) return Lang.get('skill_Tips4');
    if ((records.getSkill(replaced)?.remainTime ?? 0) > 0) return Lang.get('skill_Tips6');
    return '';
  }
}
