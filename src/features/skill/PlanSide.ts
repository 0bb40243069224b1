import { notices } from '../../core/notices';
import { SkillModel } from '../../model/skill/SkillModel';
import { Mark, type SkillSetSlot, type SlotDrag } from './SkillSetSlot';

const NONE = -1;

/** Where the panel hears of the player's choices. */
export interface SideEvents {
  /** Another choice: the list marks what could be put where. */
  onChoice(): void;
  /** The plan has changed. */
  onChanged(): void;
}

/**
 * Slots of a plan and the list of skills beside them. A skill comes into a slot by choosing first one and then
 * the other, in either order; two slots that are chosen one after the other change places.
 */
export abstract class PlanSide {
  /** The chosen slot. */
  chosen = NONE;
  /** The skill chosen in the list; 0 for none. */
  picked = 0;

  /** `firstKey` is the quick key of the first slot. */
  constructor(
    readonly slots: readonly SkillSetSlot[],
    private readonly events: SideEvents,
    firstKey: number,
  ) {
    for (const [i, slot] of slots.entries()) {
      Object.assign(slot, { key: firstKey + i, isPan: true });
      slot.setClick(this, () => this.clickSlot(i));
      slot.initDrop((drag) => this.onDrop(i, drag));
    }
  }

  /** The skills of the slots, 0 for an empty one. */
  protected abstract get entries(): number[];

  /** The plan that the window shows. */
  protected get plan(): number {
    return SkillModel.ins().plans.currUISkillPlan;
  }

  protected get isInUse(): boolean {
    return this.plan === SkillModel.ins().plans.currUseSkillPlan;
  }

  /** Whether a skill of the list could go into the chosen slot. */
  isCandidate(skill: number): boolean {
    return this.chosen !== NONE && !this.isPlaced(skill);
  }

  isPlaced(skill: number): boolean {
    return SkillModel.ins().plans.holds(this.entries, skill);
  }

  clickSlot(index: number): void {
    const refusal = this.getRefusal(index);
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    if (index === this.chosen) {
      this.clear();
      return;
    }
    const { selectedIndex: mark } = this.slots[index].m_c1;
    if (mark !== Mark.swap && mark !== Mark.put) {
      this.choose(index);
      return;
    }
    if (mark === Mark.swap && this.chosen !== NONE) this.swap(this.chosen, index);
    else this.put(index, this.picked, mark === Mark.swap);
    this.finish();
  }

  /** A skill of the list was clicked. @returns the slot that it went into, or −1. */
  clickSkill(skill: number): number {
    this.picked = skill;
    const { chosen } = this;
    if (this.isCandidate(skill)) {
      this.put(chosen, skill, false);
      this.finish();
      return chosen;
    }
    if (chosen !== NONE) return NONE;
    if (this.isPlaced(skill))
      this.choose(
        this.slots.findIndex(({ currSkllId }) => SkillModel.ins().records.isSameSkill(currSkllId, skill)),
      );
    else for (const slot of this.slots) slot.updateSetState(slot.hasSkill ? Mark.swap : Mark.put);
    return NONE;
  }

  /** Nothing is chosen any more. */
  clear(): void {
    this.chosen = NONE;
    this.picked = 0;
    for (const slot of this.slots) slot.updateSetState(Mark.plain);
    this.events.onChoice();
  }

  /** The plan has changed, and nothing is chosen any more. */
  protected finish(): void {
    this.clear();
    this.events.onChanged();
  }

  protected choose(index: number): void {
    const { slots } = this;
    this.chosen = index;
    this.picked = slots[index]?.currSkllId ?? 0;
    for (const [i, slot] of slots.entries()) {
      const canSwap = slot.hasSkill || slots[index].hasSkill;
      slot.updateSetState(i === index ? Mark.chosen : canSwap ? Mark.swap : Mark.plain);
    }
    this.events.onChoice();
  }

  /** Why a slot can't be used; empty when it can. */
  protected abstract getRefusal(index: number): string;
  /** Puts a skill into a slot, 0 empties it. */
  protected abstract put(index: number, skill: number, replaces: boolean): void;
  protected abstract swap(from: number, to: number): void;
  protected abstract onDrop(index: number, drag: SlotDrag): void;
}
