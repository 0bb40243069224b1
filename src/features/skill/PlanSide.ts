import { notices } from '../../core/notices';
import { SkillModel } from '../../model/skill/SkillModel';
import { Mark, type SkillSetSlot, type SlotDrag } from './SkillSetSlot';

/** Index that stands for "no slot". */
const NONE = -1;

/** What a `PlanSide` (the part of the panel for one kind of skills) reports to the panel. */
export interface SideEvents {
  /** The player has chosen another slot or skill, so the lists have to mark other skills. */
  onChoice(): void;
  /** The skills of the plan have changed. */
  onChanged(): void;
}

/**
 * One kind of skills in a plan: its slots, and the list of skills beside them. To put a skill into a slot, the player
 * clicks first the slot and then the skill, or the other way round. If he clicks two slots, skills move between them.
 */
export abstract class PlanSide {
  /** Index of the chosen slot; −1 for none. */
  chosenSlot = NONE;
  /** The skill that is chosen in the list, or the one in the chosen slot; 0 for none. */
  chosenSkill = 0;

  /** `firstKey` is the quick key of the first slot. */
  constructor(
    readonly slots: readonly SkillSetSlot[],
    private readonly events: SideEvents,
    firstKey: number,
  ) {
    for (const [i, slot] of slots.entries()) {
      slot.key = firstKey + i;
      slot.isPan = true;
      slot.setClick(this, () => this.clickSlot(i));
      slot.initDrop((drag) => this.onDrop(i, drag));
    }
  }

  /** The skill of each slot; 0 for an empty slot. */
  protected abstract get skills(): number[];

  /** Number of the plan that the window shows. */
  protected get plan(): number {
    return SkillModel.ins().plans.currUISkillPlan;
  }

  /** Whether the shown plan is the one that the player fights with. */
  protected get isInUse(): boolean {
    return this.plan === SkillModel.ins().plans.currUseSkillPlan;
  }

  /** Whether a click on this skill of the list would put it into the chosen slot. */
  isCandidate(skill: number): boolean {
    return this.chosenSlot !== NONE && !this.isPlaced(skill);
  }

  /** Whether a slot of the plan has the skill. */
  isPlaced(skill: number): boolean {
    return SkillModel.ins().plans.holds(this.skills, skill);
  }

  clickSlot(index: number): void {
    const refusal = this.getRefusal(index);
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    if (index === this.chosenSlot) {
      this.clear();
      return;
    }
    const mark = this.slots[index].m_c1.selectedIndex;
    if (mark !== Mark.put && mark !== Mark.swap) {
      this.chooseSlot(index);
      return;
    }
    if (mark === Mark.put) this.put(index, this.chosenSkill);
    else if (this.chosenSlot === NONE) this.replace(index, this.chosenSkill);
    else this.swap(this.chosenSlot, index);
    this.finish();
  }

  /** Handles a click on a skill of the list. Returns the index of the slot that the skill went into, or −1. */
  clickSkill(skill: number): number {
    this.chosenSkill = skill;
    const { chosenSlot } = this;
    if (this.isCandidate(skill)) {
      this.put(chosenSlot, skill);
      this.finish();
      return chosenSlot;
    }
    if (chosenSlot !== NONE) return NONE;
    if (this.isPlaced(skill)) {
      this.chooseSlot(this.findSlotOf(skill));
    } else {
      for (const slot of this.slots) slot.updateSetState(slot.hasSkill ? Mark.swap : Mark.put);
    }
    return NONE;
  }

  /** Cancels the choice of a slot or skill. */
  clear(): void {
    this.chosenSlot = NONE;
    this.chosenSkill = 0;
    for (const slot of this.slots) slot.updateSetState(Mark.plain);
    this.events.onChoice();
  }

  /** Reports that the plan has changed, and cancels the choice of a slot or skill. */
  protected finish(): void {
    this.clear();
    this.events.onChanged();
  }

  private findSlotOf(skill: number): number {
    const { records } = SkillModel.ins();
    return this.slots.findIndex(({ currSkllId }) => records.isSameSkill(currSkllId, skill));
  }

  /** Chooses a slot, and marks the slots with which it can change skills. Two empty slots have nothing to change. */
  private chooseSlot(index: number): void {
    const { slots } = this;
    this.chosenSlot = index;
    this.chosenSkill = slots[index]?.currSkllId ?? 0;
    for (const slot of slots) {
      const canSwap = slot.hasSkill || slots[index].hasSkill;
      slot.updateSetState(canSwap ? Mark.swap : Mark.plain);
    }
    slots[index]?.updateSetState(Mark.chosen);
    this.events.onChoice();
  }

  /** The reason why the player can't use a slot; empty if he can. */
  protected abstract getRefusal(index: number): string;

  /** Puts a skill into a slot. Skill 0 empties the slot. */
  protected abstract put(index: number, skill: number): void;

  /** Puts a skill of the list into a slot that has another skill. */
  protected replace(index: number, skill: number): void {
    this.put(index, skill);
  }

  /** The player has clicked slot `from` and then slot `to`. */
  protected abstract swap(from: number, to: number): void;

  /** The player has dropped a skill on a slot. */
  protected abstract onDrop(index: number, drag: SlotDrag): void;
}
