import { HarmSkill } from '../../core/enums';
import type { LSkill } from './LSkill';

/** `skillTypeDes` of skills that automatic fights don't use. */
const ONLY_MANUAL = 3;

type Lists = Record<HarmSkill, LSkill[]>;

const isUsed = ({ cfgInfo }: LSkill) => cfgInfo.skillTypeDes !== ONLY_MANUAL;

/**
 * The learned skills that automatic fights use: one list against single targets, one against groups. The best come
 * first.
 */
export class HookSkills {
  readonly lists: Lists = { [HarmSkill.Single]: [], [HarmSkill.Group]: [] };

  clear(): void {
    for (const list of this.both) list.length = 0;
  }

  /**
   * Adds a learned skill. Some skills have a normal and a stronger, awakened form. `partner` is the id of the other
   * form; −1 if there is none.
   */
  join(skill: LSkill, partner: number): void {
    if (!isUsed(skill)) return;
    if (partner > 0) {
      this.joinForm(skill, partner);
      return;
    }
    for (const list of this.both) {
      if (!list.includes(skill)) list.push(skill);
    }
  }

  /**
   * Adds a skill that has a normal and an awakened form. Each list keeps only the better form, at its highest level.
   */
  joinForm(skill: LSkill, partner: number): void {
    for (const list of this.both) {
      const isBest = removeWorse(list, skill, partner);
      if (isBest && isUsed(skill) && !list.includes(skill)) list.push(skill);
    }
  }

  /** Replaces a skill by its new level. */
  upgrade(skill: LSkill): void {
    if (!isUsed(skill)) return;
    const kind = skill.cfgInfo.effectRange ? HarmSkill.Group : HarmSkill.Single;
    const others = this.lists[kind].filter(({ groupId }) => groupId !== skill.groupId);
    this.lists[kind] = [...others, skill];
    this.sort();
  }

  remove(skill: LSkill): void {
    for (const kind of [HarmSkill.Single, HarmSkill.Group]) {
      this.lists[kind] = this.lists[kind].filter((entry) => entry !== skill);
    }
  }

  sort(): void {
    this.lists[HarmSkill.Single].sort((a, b) => b.cfgInfo.prioritySingle - a.cfgInfo.prioritySingle);
    this.lists[HarmSkill.Group].sort((a, b) => b.cfgInfo.priority - a.cfgInfo.priority);
  }

  private get both(): LSkill[][] {
    return [this.lists[HarmSkill.Group], this.lists[HarmSkill.Single]];
  }
}

/**
 * Removes the normal form or the lower level that a skill replaces. Returns false if the list already contains the
 * awakened form or a higher level.
 */
function removeWorse(list: LSkill[], skill: LSkill, partner: number): boolean {
  const isAwakened = skill.cfgInfo.yesorno > 0;
  const isOtherForm = ({ id }: LSkill) => id === partner;
  const isWorse = (entry: LSkill) => (isOtherForm(entry) ? isAwakened : entry.id < skill.id);
  let isBest = true;
  for (const entry of list.filter((each) => isOtherForm(each) || each.groupId === skill.groupId)) {
    if (isWorse(entry)) {
      list.splice(list.indexOf(entry), 1);
      return isBest;
    }
    isBest = false;
    if (isOtherForm(entry)) return false;
  }
  return isBest;
}
