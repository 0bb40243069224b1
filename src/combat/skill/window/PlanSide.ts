import { notices } from '../../../core/notices';
import { Mark, type SkillSetSlot } from './SkillSetSlot';

const NONE = -1;

/**
 * Slots of a plan and the list of skills beside them. A skill comes into a slot by choosing first one and then
 * the other, in either order; two slots that are chosen one after the other change places.
 */
export abstract class PlanSide {
  /** The chosen slot. */
  chosen = NONE;
  /** The skill chosen in the list; 0 for none. */
  picked = 0;

  constructor(readonly slots: readonly SkillSetSlot[]) {
    for (const [i, slot] of slots.entries()) slot.setClick(this, () => this.clickSlot(i));
  }

  /** Whether a skill of the list could go into the chosen slot. */
  isCandidate(skill: number): boolean {
    return this.chosen !== NONE && !this.isPlaced(skill);
  }

  abstract isPlaced(skill: number): boolean;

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
    this.clear();
    this.onChanged();
  }

  /** A skill of the list was clicked. @returns the slot that it went into, or −1. */
  clickSkill(skill: number): number {
    this.picked = skill;
    const { chosen } = this;
    if (this.isCandidate(skill)) {
      this.put(chosen, skill, false);
      this.clear();
      this.onChanged();
      return chosen;
    }
    if (chosen !== NONE) return NONE;
    if (this.isPlaced(skill)) this.choose(this.slots.findIndex(({ currSkllId }) => currSkllId === skill));
    else for (const slot of this.slots) slot.updateSetState(slot.hasSkill ? Mark.swap : Mark.put);
    return NONE;
  }

  /** Nothing is chosen any more. */
  clear(): void {
    this.chosen = NONE;
    this.picked = 0;
    for (const slot of this.slots) slot.updateSetState(Mark.plain);
    this.onChoice();
  }

  protected choose(index: number): void {
    const { slots } = this;
    this.chosen = index;
    this.picked = slots[index]?.currSkllId ?? 0;
    for (const [i, slot] of slots.entries()) {
      const canSwap = slot.hasSkill || slots[index].hasSkill;
      slot.updateSetState(i === index ? Mark.chosen : canSwap ? Mark.swap : Mark.plain);
    }
    this.onChoice();
  }

  /** Why a slot can't be used; empty when it can. */
  protected abstract getRefusal(index: number): string;
  /** Puts a skill into a slot, 0 empties it. */
  protected abstract put(index: number, skill: number, replaces: boolean): void;
  protected abstract swap(from: number, to: number): void;
  /** Another choice: the list marks what could be put where. */
  protected abstract onChoice(): void;
  /** The plan has changed. */
  protected abstract onChanged(): void;
}
