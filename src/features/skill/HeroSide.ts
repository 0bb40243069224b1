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
/** Places of the formation count from 1. */
const placeOf = (index: number) => index + 1;

/** The three skills of companions in a plan. In the plan in use they decide who stands beside the player. */
export class HeroSide extends PlanSide {
  constructor(slots: readonly SkillSetSlot[], events: SideEvents) {
    super(slots, events, FIRST_KEY);
  }

  show(): void {
    for (const [i, slot] of this.slots.entries()) {
      slot.setType = this.plan;
      slot.setSkillId(this.entries[i] ?? 0, undefined, true);
    }
  }

  showLocks(): void {
    for (const [i, slot] of this.slots.entries()) slot.isLock = !HeroModel.ins().getIsOpenZhen(placeOf(i));
  }

  protected override getRefusal(index: number): string {
    if (getHasHeroSkill().length === 0) return '暂无幻神技能可选';
    return this.slots[index].isLock ? '阵位尚未开启' : '';
  }

  protected override put(index: number, skill: number): void {
    if (this.isInUse) {
      const hero = skill > 0 ? HeroModel.ins().getHeroIdBySkill(skill) : 0;
      const stands = hero > 0 ? HeroModel.ins().getZhenIdByHeroId(hero) : 0;
      if (stands > 0 && stands !== placeOf(index)) HeroService.ins().onReqShangZheng(stands, 0);
      HeroService.ins().onReqShangZheng(placeOf(index), hero);
    }
    SkillModel.ins().plans.saveHeroSkillSet(this.plan, index, skill);
  }

  /** The later slot takes over the skill of the chosen one. */
  protected override swap(from: number, to: number): void {
    this.put(to, this.entries[from] ?? 0);
  }

  protected override get entries(): number[] {
    return SkillModel.ins().plans.getHeroSkillSetByType(this.plan);
  }

  protected override onDrop(index: number, { source, skillId }: SlotDrag): void {
    if (!source.isHeroSkill) {
      notices.tip('请设置到对应的技能栏');
      return;
    }
    const refusal = this.getRefusal(index);
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    if (!source.isPan) {
      if (this.entries[index] === skillId) return;
      this.put(index, skillId);
    } else {
      const from = source.key - FIRST_KEY;
      const other = this.entries[index] ?? 0;
      if (this.isInUse) HeroService.ins().onChanageHeroZhen(placeOf(from), placeOf(index));
      SkillModel.ins().plans.saveHeroSkillSet(this.plan, from, other);
      SkillModel.ins().plans.saveHeroSkillSet(this.plan, index, skillId);
    }
    this.finish();
    SkillService.ins().savePlans();
  }
}
