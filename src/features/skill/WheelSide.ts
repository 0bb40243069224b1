import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { SkillModel } from '../../model/skill/SkillModel';
import { PlanSide, type SideEvents } from './PlanSide';
import type { SkillSetSlot, SlotDrag } from './SkillSetSlot';

/** The five skills of the skill bar in a plan. */
export class WheelSide extends PlanSide {
  constructor(slots: readonly SkillSetSlot[], events: SideEvents) {
    super(slots, events, 0);
  }

  show(): void {
    for (const [i, slot] of this.slots.entries()) {
      slot.setType = this.plan;
      slot.setSkillId(this.entries[i] ?? 0);
    }
  }

  showLocks(): void {
    for (const [i, slot] of this.slots.entries()) slot.isLock = SkillModel.ins().isOpenGrid(i);
  }

  protected override getRefusal(index: number): string {
    if (!this.slots[index].isLock) return '';
    const isNext = index === 0 || !this.slots[index - 1].isLock;
    return isNext ? (SkillModel.ins().lockStrAry[index] ?? '') : Lang.get('skill_Tips8');
  }

  protected override put(index: number, skill: number, replaces: boolean): void {
    SkillModel.ins().plans.saveSkillSet(this.plan, index, skill);
    if (replaces) this.restart(skill);
  }

  protected override swap(from: number, to: number): void {
    const [one = 0, other = 0] = [this.entries[from], this.entries[to]];
    const model = SkillModel.ins();
    model.plans.saveSkillSet(this.plan, from, other);
    model.plans.saveSkillSet(this.plan, to, one);
    this.restart(one, other);
  }

  protected override get entries(): number[] {
    return SkillModel.ins().plans.getSkillSetByType(this.plan);
  }

  /** Skills that come into the plan in use are not ready at once. */
  private restart(...skills: number[]): void {
    if (!this.isInUse) return;
    for (const skill of skills) if (skill > 0) SkillModel.ins().changeSkillCd(skill);
  }

  protected override onDrop(index: number, { source, skillId }: SlotDrag): void {
    const model = SkillModel.ins();
    const before = this.entries[index] ?? 0;
    let refusal = '';
    if (source.isHeroSkill) refusal = '请设置到对应的技能栏';
    else if (this.slots[index].isLock) refusal = this.getRefusal(index);
    else if (model.records.getSkillNewById(skillId)?.generalAttack === 1) refusal = Lang.get('skill_Tips4');
    else if ((model.records.getSkill(before)?.remainTime ?? 0) > 0) refusal = Lang.get('skill_Tips6');
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    if (source.isPan) this.swap(source.key, index);
    else {
      model.plans.clearSkillByType(this.plan, skillId);
      model.plans.saveSkillSet(this.plan, index, skillId);
      this.restart(before, skillId);
    }
    this.finish();
  }
}
