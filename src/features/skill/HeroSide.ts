import { notices } from '../../core/notices';
import { HeroModel } from '../../model/companion/HeroModel';
import { HeroService } from '../../model/companion/HeroService';
import { getHasHeroSkill } from '../../model/companion/heroLists';
import { HERO_KEYS } from '../../model/skill/heroKeys';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import { PlanSide, type SideEvents } from './PlanSide';
import type { SkillSetSlot, SlotDrag } from './SkillSetSlot';

const [FIRST_KEY] = HERO_KEYS;

/** Number of a slot in the formation of the companions, which counts from 1. */
const formationPlaceOf = (index: number) => index + 1;

/**
 * The three companion skills of a plan. If the plan is in use, each change of a slot also sends the companion of that
 * skill into the formation.
 */
export class HeroSide extends PlanSide {
  constructor(slots: readonly SkillSetSlot[], events: SideEvents) {
    super(slots, events, FIRST_KEY);
  }

  show(): void {
    for (const [i, slot] of this.slots.entries()) {
      slot.setType = this.plan;
      slot.setSkillId(this.skills[i] ?? 0, undefined, true);
    }
  }

  showLocks(): void {
    for (const [i, slot] of this.slots.entries())
      slot.isLock = !HeroModel.ins().getIsOpenZhen(formationPlaceOf(i));
  }

  protected override getRefusal(index: number): string {
    if (getHasHeroSkill().length === 0) return '暂无幻神技能可选';
    return this.slots[index].isLock ? '阵位尚未开启' : '';
  }

  protected override put(index: number, skill: number): void {
    if (this.isInUse) sendCompanion(skill, formationPlaceOf(index));
    SkillModel.ins().plans.saveHeroSkillSet(this.plan, index, skill);
  }

  /** Moves the skill of slot `from` to slot `to`. The skill that was in slot `to` leaves the plan. */
  protected override swap(from: number, to: number): void {
    this.put(to, this.skills[from] ?? 0);
  }

  protected override get skills(): number[] {
    return SkillModel.ins().plans.getHeroSkillSetByType(this.plan);
  }

  protected override onDrop(index: number, { source, skillId }: SlotDrag): void {
    const refusal = source.isHeroSkill ? this.getRefusal(index) : '请设置到对应的技能栏';
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    const isFromSlot = source.isPan;
    if (!isFromSlot && this.skills[index] === skillId) return;
    if (isFromSlot) this.exchange(source.key - FIRST_KEY, index, skillId);
    else this.put(index, skillId);
    this.finish();
    SkillService.ins().savePlans();
  }

  /** Drops `skill` from slot `from` on slot `to`, and moves the skill of slot `to` to slot `from`. */
  private exchange(from: number, to: number, skill: number): void {
    const replaced = this.skills[to] ?? 0;
    if (this.isInUse) HeroService.ins().onChanageHeroZhen(formationPlaceOf(from), formationPlaceOf(to));
    SkillModel.ins().plans.saveHeroSkillSet(this.plan, from, replaced);
    SkillModel.ins().plans.saveHeroSkillSet(this.plan, to, skill);
  }
}

/** Sends the companion of a skill to a place of the formation. Skill 0 empties the place. */
function sendCompanion(skill: number, place: number): void {
  const hero = skill > 0 ? HeroModel.ins().getHeroIdBySkill(skill) : 0;
  const placeBefore = hero > 0 ? HeroModel.ins().getZhenIdByHeroId(hero) : 0;
  if (placeBefore > 0 && placeBefore !== place) HeroService.ins().onReqShangZheng(placeBefore, 0);
  HeroService.ins().onReqShangZheng(place, hero);
}
